/*
 * Puts a card for a large step of growth or an opened gift over the main function layer, at most
 * one at a time. celebrate() asks for the turn, removes an earlier card and builds a new one from
 * the layout; show() fills it, starts its motions and hooks the presses and the back key. From
 * then on update() counts the age, and a press in hearEvent() shortens the stay, until leave()
 * shrinks the card and removes the whole layer. exit() takes back the hook.
 */
#include "Classes/UI/Dialog/main_screen/growth_card.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/sound.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/unit/dressed_figure.h"
#include "engine/loop.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/texture.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

// shown() and celebrate() find the card by this tag alone, so no other child of the layer may
// carry it.
static constexpr int kTag = 60; // the rows of ChangeRows have those from 100 on

const LayoutNeeds GrowthCard::kNeeds = NeedsOf<GrowthCard>("ui/config/ui_config_growth_card.xml")
                                           .part(1, &GrowthCard::card_)
                                           .part(2, &GrowthCard::halo_)
                                           .part(3, &GrowthCard::foot_)
                                           .part(4, &GrowthCard::picture_)
                                           .part(5, &GrowthCard::item_)
                                           .part(6, &GrowthCard::ribbon_)
                                           .part(7, &GrowthCard::title_)
                                           .part(8, &GrowthCard::note_)
                                           .part(9, &GrowthCard::contents_)
                                           .part(10, &GrowthCard::names_)
                                           .part(20, &GrowthCard::before_)
                                           .part(30, &GrowthCard::now_)
                                           .part(40, &GrowthCard::rows_)
                                           .part(50, &GrowthCard::shade_);

void GrowthCard::show(const GrownThing& thing) {
    constexpr float kArrives = 0.25f, kHaloRound = 16; // seconds
    constexpr float kSmall = 0.6f, kFrom = 1.5f;       // scales of the card and the ribbon
    SetText(title_, thing.title);
    SetText(note_, thing.note);
    showValues(thing.values);
    // Must come after showValues(): for a gift it overwrites what that has set in tellsGains_.
    showContents(thing);
    showThing(thing);
    if (!card_) return;
    card_->setScale(kSmall);
    card_->run(pane::Ease::create(pane::scaleTo(kArrives, 1, 1), pane::ease::backOut));
    if (shade_) {
        // The layout decides how dark it gets: its opacity is kept as the target before the shade
        // starts from 0.
        const uint8_t darkness = shade_->opacity();
        shade_->setOpacity(0);
        shade_->run(pane::fadeTo(kArrives, darkness));
    }
    if (halo_) halo_->run(pane::Forever::create(pane::rotateBy(kHaloRound, 360)));
    if (ribbon_) {
        // Takes 2 * 0.25 = 0.5 seconds, so the ribbon lands when the card already stands.
        ribbon_->setScale(kFrom);
        ribbon_->run(pane::Ease::create(pane::scaleTo(2 * kArrives, 1, 1), pane::ease::rateIn, 3));
    }
    PlaySoundOf("Sound/Star");
    scheduleUpdate();
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kTouchPress | kKeyBack);
}

/** The rows stand in the middle below the ribbon. What has not changed is left out. */
void GrowthCard::showValues(std::vector<GrownThing::Value> values) {
    constexpr float kMiddle = 60, kStep = 33;
    // The list is a copy, so erasing from it leaves the caller's thing as it was.
    std::erase_if(values, [](const GrownThing::Value& value) { return value.now == value.before; });
    const size_t used = std::min(values.size(), kValues);
    tellsGains_ = used > 0;
    for (size_t i = 0; i < kValues; ++i) {
        // Goes over all kValues rows, not only the used ones, so that the rest are hidden.
        SetShown(rows_[i].get(), i < used);
        if (i >= used || !rows_[i]) continue;
        // Centres the used rows around kMiddle: three stand at 93, 60 and 27, two at 76.5 and
        // 43.5, a single one at 60.
        rows_[i]->setPosition(
            {rows_[i]->position().x, kMiddle + (float(used - 1) / 2 - float(i)) * kStep});
        SetText(names_[i], values[i].name);
        SetText(before_[i], values[i].before);
        growNumber(now_[i], values[i].before, values[i].now);
    }
}

/** The things jump out of the box one after the other. */
void GrowthCard::showContents(const GrownThing& gift) {
    constexpr float kNext = 0.1f, kJumps = 0.3f; // seconds
    if (!contents_ || gift.contents.empty()) return;
    // The tap that ends the card must not open the next box below it.
    if (shade_) shade_->setTouchFlags(kTakesClicks | kTakesSlides);
    const size_t room = contents_->cells().columns;
    // Things beyond the columns of the grid get no icon. With 5 columns and 6 things the card
    // shows five and no longer tells all gains, so a line of gains is still of use.
    tellsGains_ = gift.contents.size() <= room;
    GiftGrid icons(contents_.get(), nullptr);
    for (size_t i = 0; i < std::min(gift.contents.size(), room); ++i) {
        const GrownThing::Content& one = gift.contents[i];
        pane::Node* icon =
            one.item ? icons.addItem(one.item, one.count) : icons.add(one.value, one.count);
        if (!icon) continue;
        icon->setScale(0);
        // The first icon waits 0.1 * 2 = 0.2 seconds, each further one 0.1 longer. Until then the
        // scale of 0 keeps it out of sight.
        icon->run(pane::Sequence::create(
            {pane::delay(kNext * float(i + 2)),
             pane::Ease::create(pane::scaleTo(kJumps, 1, 1), pane::ease::backOut)}));
    }
}

void GrowthCard::showThing(const GrownThing& thing) {
    constexpr float kWidest = 340, kHighest = 170, kFigure = 1.7f, kFlash = 2.4f;
    SetShown(item_.get(), bool(thing.goods));
    if (item_ && thing.goods) item_->setItem(thing.goods);
    // Whoever improves an item goes on doing so, with a button that the card would cover.
    constexpr float kBesideButton = 200;
    // Only goods that come with values count as an improvement. A card without them, such as that
    // of presentUnique(), stays in the middle.
    if (card_ && thing.goods && !thing.values.empty())
        card_->setPosition(card_->position() - pane::Vec2{kBesideButton, 0});
    if (foot_ && thing.unit) figure_.show(*foot_, DressedFigure(*thing.unit), kCheer, {}, kFigure);
    auto* picture =
        thing.picture.IsEmpty() ? nullptr : pane::TextureStore::shared().load(thing.picture);
    SetShown(picture_.get(), picture);
    if (picture_ && picture) {
        picture_->setTexture(picture);
        const pane::Size size = picture_->contentSize();
        // The smaller factor keeps the proportions and fits both sides: 680 x 170 gives min(0.5,
        // 1) = 0.5. Smaller pictures are enlarged by the same rule.
        picture_->setScale(std::min(kWidest / size.width, kHighest / size.height));
    }
    // The halo's position counts in its parent, so the flash goes there too, and does not turn
    // with the halo.
    if (halo_) playEffect(halo_->parent(), kFlashEffect, halo_->position(), kFlash);
}

void GrowthCard::update(float seconds) {
    constexpr float kSeen = 0.7f, kStays = 2.2f;
    // The age stands still meanwhile, so the card keeps its full time for when the parent is
    // visible again.
    if (parent() && !parent()->visible()) return; // it waits behind a story
    age_ += seconds;
    // Pressed at 0.3 seconds, the card stays until 0.7; pressed at 1.0, it leaves with the next
    // update.
    if (age_ > (isPressed_ ? kSeen : kStays)) leave();
}

void GrowthCard::endShade() {
    constexpr float kEnds = 0.15f;
    if (!shade_) return;
    // The fade of show() may still be running and would work against this one.
    shade_->stopAllMotions();
    shade_->run(pane::fadeTo(kEnds, 0));
}

void GrowthCard::leave() {
    constexpr float kLeaves = 0.2f;
    // update() calls this again on each frame while the card shrinks; only the first call may
    // start the motions.
    if (std::exchange(leaves_, true)) return;
    if (!isPressed_) endShade();
    if (card_) card_->run(pane::Ease::create(pane::scaleTo(kLeaves, 0, 0), pane::ease::backIn));
    run(pane::Sequence::create({pane::delay(kLeaves), pane::removeSelf()}));
}

/** The back key closes the card, not the dialog below it. */
bool GrowthCard::hearEvent(pane::Vec2, unsigned event) {
    // Must be worked out before leave() sets leaves_. Other presses return false and only shorten
    // the stay.
    const bool closes = event == kKeyBack && !leaves_ && parent() && parent()->visible();
    if (!std::exchange(isPressed_, true)) endShade(); // the player goes on
    if (closes) leave();
    return closes;
}

void GrowthCard::exit() {
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
    CommonLayer::exit();
}

// A card that is just leaving still counts until it is removed.
GrowthCard* GrowthCard::shown() {
    const CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    return layer ? dynamic_cast<GrowthCard*>(layer->childByTag(kTag)) : nullptr;
}

void celebrate(const GrownThing& thing) {
    CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    // A refused turn drops the card, it is not kept for later. A caller that must not lose it has
    // to ask again, as presentUnique() does.
    if (!layer || !takeTurn(Voice::Card)) return;
    // The earlier card goes at once, without its leaving motion, which keeps the tag unique.
    layer->removeChildByTag(kTag);
    auto* card = makeFromLayout<GrowthCard>(layer);
    if (!card) return;
    card->setTag(kTag);
    card->show(thing);
}

} // namespace Hollowmere
