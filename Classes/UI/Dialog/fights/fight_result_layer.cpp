/*
 * Shows how a battle ended: it fills the cards and the loot, fits the frame around them, and plays
 * stars, stamps and loot on one timetable counted from the call of setResult(). That call branches
 * into win() or lose(), and both go through showUnits() and ShowAnimate(). The loot has to be
 * filled or hidden before the cards are placed, and the cards placed before anything is animated,
 * because each step reads what the one before has set. Closing runs through btnCallback(), which
 * leaves the fight or the dialog, then follows the advice and plays a waiting story.
 */
#include "Classes/UI/Dialog/fights/fight_result_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_corner.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_loot.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/GameControls/item_desc_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/sound.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/loop.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kAdviceButton = 6002;
constexpr float kFirstStar = 0.5f, kNextStar = 0.25f, kLanding = 0.22f, kHaloRound = 30; // seconds
// 0.5 + 3 * 0.25 = 1.25 s. The third star starts at 1.0 s and lands at 1.22 s, so loot and stamps
// begin just after it.
constexpr float kAfterStars = kFirstStar + 3 * kNextStar, kPause = 0.3f;

} // namespace

const LayoutNeeds FightResultLayer::kNeeds =
    NeedsOf<FightResultLayer>("ui/config/ui_config_fight_result.xml")
        .part(kAdviceButton, &FightResultLayer::adviceButton_)
        .part(6003, &FightResultLayer::title_)
        .part(6050, &FightResultLayer::first_)
        .part(6060, &FightResultLayer::second_)
        .part(6070, &FightResultLayer::third_)
        .part(6080, &FightResultLayer::fourth_)
        .part(6090, &FightResultLayer::fifth_)
        .part(6605, &FightResultLayer::victory_)
        .part(6607, &FightResultLayer::defeat_)
        .part(6608, &FightResultLayer::halo_)
        .part(6609, &FightResultLayer::crown_)
        .part(6610, &FightResultLayer::frame_)
        .part(6612, &FightResultLayer::contents_)
        .part(6613, &FightResultLayer::poster_)
        .part(6614, &FightResultLayer::wanted_)
        .part(6615, &FightResultLayer::wantedName_)
        .part(6616, &FightResultLayer::seal_)
        .part(6617, &FightResultLayer::reason_)
        .part(6618, &FightResultLayer::rating_)
        .part(6619, &FightResultLayer::note_)
        .part(6620, &FightResultLayer::noteTitle_)
        .part(6621, &FightResultLayer::proof_)
        .part(6622, &FightResultLayer::others_)
        .callback("btnCallback", &FightResultLayer::btnCallback);

bool FightResultLayer::initAfterCreate() {
    // The heights of the layout are kept because closeUp() computes from them. Starting from the
    // current position would add up the shifts of repeated results.
    if (crown_) crownY_ = crown_->position().y;
    if (contents_) {
        contentsY_ = contents_->position().y;
        // They would take the taps beside their controls.
        for (pane::Node* node : {contents_->parent(), contents_.get()})
            node->setTouchFlags(kTouchReachable | kTouchChildren);
    }
    loot_ = makeFromLayout<FightLoot>(contents_);
    // placeCards() and win() use the loot without a check.
    if (!loot_) return false;
    lootY_ = loot_->position().y;
    if (halo_) halo_->run(pane::Forever::create(pane::rotateBy(kHaloRound, 360)));
    return true;
}

void FightResultLayer::Rate(int starsLost, const char* reason) {
    starsLost_ = starsLost;
    SetText(reason_, reason);
    // After a lost star the text names three stars as the condition of the bonus; with none lost
    // it states the bonus alone.
    SetText(rating_, starsLost ? TR("三星赏钱+50%") : TR("赏钱+50%"));
    for (CTTFLabel* label : {reason_.get(), rating_.get()}) SetShown(label, true);
}

void FightResultLayer::setResult(const NetPacket_BattleAward& award, bool chest) {
    // Stays false after a defeat, so a tap beside the frame closes nothing there. After a victory
    // the timer in win() sets it.
    allIsShown_ = false;
    // An amount of -1 marks a defeat; 0 is a victory without money.
    if (award.money == -1)
        lose();
    else
        win(award, chest);
}

// Units of the player

FightResultLayer::Units FightResultLayer::fighters() {
    const auto hero = leadHero();
    if (!hero) return {};
    Units units{hero};
    const auto formation =
        hero->get_Formation() ? hero->get_Formation()->get_BattleFormation() : nullptr;
    if (!formation) return units;
    // The places hold weak references. Units that are gone are passed over, and so is the hero,
    // who is already first in the list.
    for (const auto& place : formation->Units)
        if (const auto unit = place.lock(); unit && unit != hero) units.push_back(unit);
    return units;
}

/** Puts the cards and the loot beside each other, or the loot below the cards if both are wide, and
 *  fits the frame around them. */
FightResultLayer::Row FightResultLayer::placeCards(size_t count) {
    constexpr float kGap = 6, kMargin = 18, kApart = 28, kAside = 90, kNarrowest = 760;
    constexpr float kLarge = 1.15f, kLargeLoot = 1.1f;
    // The scale must not be 0 even here, because showUnits() divides by it.
    if (!frame_ || !cards_[0].node()) return {1, 0};
    const pane::Size small = cards_[0].node()->contentSize(), all = loot_->contentSize();
    const float loot = loot_->visible() ? loot_->width() * kLargeLoot : 0;
    const auto widthAt = [&](float scale) {
        // There is one gap fewer than cards: three cards 100 wide at scale 1 take 3 * 106 - 6 =
        // 312.
        return float(count) * (small.width * scale + kGap) - kGap;
    };
    const auto fitsBeside = [&](float scale) {
        return widthAt(scale) + (loot > 0 ? kApart + loot : 0) <= all.width;
    };
    // Two rows leave less height for the team.
    const float scale = count < 4 && fitsBeside(kLarge) ? kLarge : 1;
    const pane::Size card = small * scale;
    const float cards = widthAt(scale), both = cards + (loot > 0 ? kApart + loot : 0);
    // Asked again at the chosen scale, because cards that are too wide at 1.15 may still fit
    // beside the loot at 1.
    const bool beside = fitsBeside(scale);
    const float lootHeight = loot > 0 ? all.height * kLargeLoot : 0;
    // Cards and loot are centred as one group. With 900 of width, three cards of 150 and two
    // trays, the cards take 529.5 at scale 1.15 and the loot 228.8, together 786.3 with the space
    // between, so the first card starts at 56.85.
    const float first = (all.width - (beside ? both : cards)) / 2; // left edge of the cards
    const float lootMiddle = beside ? first + both - loot / 2 : all.width / 2;
    loot_->setScale(kLargeLoot);
    // The loot is as wide as its whole layout and centres its trays in it, so its corner lies half
    // of that full scaled width left of the middle of the trays.
    placeCorner(*loot_, {lootMiddle - all.width * kLargeLoot / 2, lootY_});
    // Beside the loot, cards that are lower than it are centred on its height. With the loot
    // below, they stand on top of it with a gap. Without loot they stand on the base line.
    const float bottom = lootY_ + (beside     ? std::max(lootHeight - card.height, 0.f) / 2
                                   : loot > 0 ? lootHeight + kGap
                                              : 0);
    float left = first;
    for (const FighterCard& each : cards_) {
        if (!each.node()) continue;
        each.node()->setScale(scale);
        placeCorner(*each.node(), {left, bottom});
        left += card.width + kGap;
    }
    // Read before the frame is resized, because updateBgImageSize() is given the old size.
    const pane::Size before = frame_->contentSize();
    frame_->setContentSize(
        {std::max((beside ? both : std::max(cards, loot)) + 2 * kAside, kNarrowest),
         std::max(bottom + card.height, lootY_ + lootHeight) + kMargin});
    NodeUtil::updateBgImageSize(frame_, before);
    placeCorner(*frame_, {(all.width - frame_->contentSize().width) / 2, 0});
    closeUp(contents_->contentSize().height - frame_->contentSize().height);
    // The distance is 0 unless the loot stands beside the cards; then it is half of the loot and
    // the space before it, in the example above (28 + 228.8) / 2 = 128.4.
    return {scale, (all.width - cards) / 2 - first};
}

/** Lowers the title by `room`, so that it stands above the cards. The contents always have the same
 *  place, because there the player taps after each fight. Screens higher than the layout leave
 *  room between both. */
void FightResultLayer::closeUp(float room) {
    constexpr float kLowest = 640; // the height that the layout fills
    constexpr float kAbove = 56;   // free between the title and the figures
    constexpr float kEdges = 24, kFarthest = 41;
    constexpr float kOverStars = 10; // free above them in the layout
    const float screen = pane::Loop::shared().visibleSize().height;
    // A screen 720 high gives (720 - 640 - 24) / 2 = 28. Up to 664 the result is 0, and from 746
    // on it stays at 41.
    const float apart = std::clamp((screen - kLowest - kEdges) / 2, 0.f, kFarthest);
    const float free = kOverStars + (screen - contents_->parent()->contentSize().height) / 2;
    // The icons of the main screen stay free.
    const float highest = FightScene::around(this) ? -std::min(apart, free) : 0;
    // A negative value raises the title. With a room of 100 and 28 from the screen, the title
    // sinks by 72 and the contents by 28; with no room the title rises, but by no more than
    // `highest`.
    const float lowered = std::max(room - kAbove + apart, highest);
    if (crown_) crown_->setPosition({crown_->position().x, crownY_ - lowered});
    contents_->setPosition({contents_->position().x, contentsY_ - apart});
}

void FightResultLayer::showUnits(int experience, const char* action) {
    constexpr float kFigure = 1.15f;
    const Units units = team_.empty() ? fighters() : team_;
    const Row row = placeCards(std::min(units.size(), cards_.size()));
    for (size_t i = 0; i < cards_.size(); ++i) {
        FighterCard& card = cards_[i];
        // FighterCard::show() dereferences the battle attribute, so a unit without one gets no
        // card. Its place in the row stays empty.
        const bool isUsed = i < units.size() && units[i]->get_BattleAttribute();
        SetShown(card.node(), isUsed);
        if (!isUsed) continue;
        card.show(*units[i], experience);
        // The figure stands inside the scaled card, so both measures are divided by the card's
        // scale. At 1.15 a distance of 128.4 becomes about 111.7, and the figure gets scale 1,
        // which is again 1.15 on the screen. The pause grows by 0.3 s from card to card.
        card.pose(*units[i], action, row.aside / row.scale, kFigure / row.scale, kPause * float(i));
    }
    if (experience > 0) nameOthers(units, experience);
}

/** Those without a card have learned as much. */
void FightResultLayer::nameOthers(const Units& units, int experience) {
    XString names;
    // Starts after the last card. With five units or fewer no name is collected, and the label is
    // hidden.
    for (size_t i = cards_.size(); i < units.size(); ++i) {
        if (!names.IsEmpty()) names += "、";
        names += units[i]->get_Name();
    }
    SetText(others_, PYX::FormatTranslated("%s 经验+%d", names.c_str(), experience));
    SetShown(others_, !names.IsEmpty());
}

// Result

void FightResultLayer::lose() {
    SetText(title_, TR("失败"));
    advice_ = FightFailedPrompt::create();
    if (adviceButton_) adviceButton_->setString(advice_.text());
    SetShown(adviceButton_, true);
    // Hidden before the cards are placed, because placeCards() leaves room for a visible loot.
    SetShown(loot_, false);
    showUnits(0, ActionShape::kIdle);
    ShowAnimate(false, false);
}

void FightResultLayer::win(const NetPacket_BattleAward& award, bool chest) {
    SetText(title_, chest ? TR("宝箱奖励") : TR("胜利"));
    constexpr float kChestTitle = 64; // four characters have room on the ribbon
    if (chest && title_) title_->setFontSize(kChestTitle);
    // Drops the advice of an earlier defeat, so that btnCallback() cannot follow it after a
    // victory.
    advice_ = {};
    SetShown(adviceButton_, false);
    // Comes before showUnits(), because placeCards() asks the loot whether it is visible and how
    // wide its trays are.
    loot_->show(award, this);
    showUnits(award.experience, kCheer);
    // Needs the cards in place: the chest is set beside the first card's foot, and enterStage()
    // takes the present positions as the ends of its motions.
    ShowAnimate(true, chest);
    // 1.25 + 3 * 0.52 = 2.81 s, long enough for three stamps after the stars: poster, seal and
    // note.
    constexpr float kAllShown = kAfterStars + 3 * (kLanding + kPause);
    runAfter(*this, kAllShown, InvokeAction::create([this] { allIsShown_ = true; }));
}

void FightResultLayer::ShowAnimate(bool win, bool chest) {
    SetShown(victory_, win && !chest);
    SetShown(defeat_, !win && !chest);
    SetShown(halo_, win);
    chestFigure_.leave();
    if (!win) return;
    if (chest) {
        constexpr pane::Vec2 kBesideHero{-138, 0};
        constexpr float kHalfChest = 74; // nearer to the hero if a large team leaves no more room
        if (pane::Node* card = cards_[0].node()) {
            pane::Vec2 place = card->toWorld(cards_[0].foot() + kBesideHero);
            // The limit is applied in world coordinates, where x counts from the edge of the
            // screen: a chest that would stand at 40 is moved to 74. The result is then turned
            // back into the card's own coordinates.
            place.x = std::max(place.x, kHalfChest);
            chestFigure_.show(*card, "act/chest.act", "已领取", card->toLocal(place), 1);
        }
        // A chest has no stars to wait for, so its loot jumps at once, without the entrance and
        // the sound of a victory.
        return loot_->throwOut(0);
    }
    if (FightScene::around(this)) enterStage();
    PlaySoundOf("Sound/Victory");
    // The stars fall for the first victory of this layer only; a later result leaves them as they
    // are.
    if (!std::exchange(starsFell_, true)) landStars();
    loot_->throwOut(kAfterStars);
}

/** The stage of the fight grows dark, the ribbon falls and the team rises with its panel. */
void FightResultLayer::enterStage() {
    constexpr float kDimming = 0.3f, kFall = 0.3f, kRise = 0.36f; // seconds
    constexpr float kAbove = 330, kBelow = 620; // also the heads of the team are off the screen
    // The shade has to be the first child of the layer. Its opacity in the layout is kept as the
    // end of the fade.
    pane::Node* shade = children().front();
    if (auto* dark = dynamic_cast<pane::Tinted*>(shade)) {
        const uint8_t opacity = dark->opacity();
        dark->setOpacity(0);
        shade->run(pane::fadeTo(kDimming, opacity));
    }
    const auto come = [](pane::Node* part, float from, float delay, float seconds) {
        if (!part) return;
        // The present position is the goal: the part is moved away by `from` and comes back to it.
        // closeUp() must therefore have run before.
        const pane::Vec2 place = part->position();
        part->setPosition(place + pane::Vec2{0, from});
        part->run(pane::Sequence::create(
            {pane::delay(delay),
             pane::Ease::create(pane::moveTo(seconds, place), pane::ease::rateOut, 3)}));
    };
    // The title is in place after 0.3 s, before the first star starts at 0.5 s. The contents set
    // off at 0.15 s and arrive at 0.51 s, long before the loot jumps.
    come(crown_, kAbove, 0, kFall);
    come(contents_, -kBelow, kFall / 2, kRise);
}

/** Shows the stars one after the other. */
void FightResultLayer::landStars() {
    constexpr float kFrom = 2; // initial scale, at which the title can still be read
    float delay = kFirstStar;
    if (!victory_) return;
    // Each child of victory_ counts as a star. With three children and one star lost, the first
    // two fall and the third is dark from the start. The loss must not exceed the number of
    // children, because the subtraction is unsigned.
    size_t earned = victory_->children().size() - size_t(starsLost_);
    for (pane::Node* star : victory_->children()) {
        if (earned == 0) {
            static_cast<pane::Sprite*>(star)->setTexture(
                pane::TextureStore::shared().load("ui/image/fight/star_dark.png"));
            continue;
        }
        --earned;
        // The scale of the layout is the end of the motion, so a star of 0.8 starts at 1.6 and
        // lands at 0.8.
        const float scale = star->scaleX();
        star->setVisible(false);
        star->setScale(scale * kFrom);
        star->run(pane::Sequence::create(
            {pane::delay(delay), pane::show(),
             pane::Ease::create(pane::scaleTo(kLanding, scale, scale), pane::ease::rateIn, 2),
             pane::callWithNode({this, &FightResultLayer::onStarLanded})}));
        delay += kNextStar;
    }
}

void FightResultLayer::onStarLanded(pane::Node* star) {
    constexpr float kFlash = 0.5f; // scale, so that the title stays readable
    PlaySoundOf("Sound/Star");
    const pane::Size size = star->contentSize();
    // Also called for stamped parts. The middle goes through world coordinates, so that the part's
    // own scale and rotation count, and the flash becomes a child of the parent.
    playEffect(star->parent(), kFlashEffect,
               star->parent()->toLocal(star->toWorld({size.width / 2, size.height / 2})), kFlash);
}

void FightResultLayer::ShowCaught(const BattleAttribute& leader) {
    constexpr float kLean = 5, kSealLean = -12; // degrees
    if (!poster_ || !seal_) return;
    portrait_.loadInto(wanted_, leader.HeadIcon, "FightResultLayer: no picture of the leader");
    SetText(wantedName_, leader.Name);
    poster_->setRotation(kLean);
    seal_->setRotation(kSealLean);
    // The poster starts at 1.25 s and the seal at 1.77 s, when the poster has landed.
    stamp({poster_, seal_}, kAfterStars);
}

void FightResultLayer::PinNote(const char* title, const char* proof) {
    constexpr float kLean = -4; // degrees
    if (!note_) return;
    SetText(noteTitle_, title);
    SetText(proof_, proof);
    note_->setRotation(kLean);
    // Starts at 2.29 s and lands at 2.51 s, before win() lets a tap beside the frame close the
    // layer.
    stamp({note_}, kAfterStars + 2 * (kLanding + kPause)); // after the leader's poster
}

void FightResultLayer::stamp(std::initializer_list<pane::Node*> parts, float delay) {
    constexpr float kFrom = 1.7f; // scale
    // The parts must not be null; both callers check theirs. They end at scale 1, whatever the
    // layout has set.
    for (pane::Node* part : parts) {
        part->setVisible(false);
        part->setScale(kFrom);
        part->run(pane::Sequence::create(
            {pane::delay(delay), pane::show(),
             pane::Ease::create(pane::scaleTo(kLanding, 1, 1), pane::ease::rateIn, 2),
             pane::callWithNode({this, &FightResultLayer::onStarLanded})}));
        delay += kLanding + kPause;
    }
}

// Closing

/** After a victory, a tap beside the cards leaves as well. After a look at an item, the first one
 *  only closes its description. */
unsigned FightResultLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                pane::Touch* touch) {
    // The controls get the tap first, and their answer is returned whatever happens below.
    const unsigned answer = CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    if (event != kTouchClick || !allIsShown_ || !frame_ || !touch) return answer;
    if (pane::Node* description = childByTag(ItemDescCtl::kTag)) {
        description->removeFromParent();
        return answer;
    }
    // Compared in the frame's own coordinates, so its place and scale on the screen need no extra
    // sum.
    const pane::Vec2 inFrame = frame_->toLocal(touch->location());
    if (!pane::Rect{{}, frame_->contentSize()}.contains(inFrame)) btnCallback(nullptr);
    return answer;
}

void FightResultLayer::btnCallback(pane::Object* sender) {
    // Leaving can release the layer, but advice_ is still read afterwards. This reference keeps it
    // alive until the method ends.
    const pane::Own<FightResultLayer> held = this;
    const auto* button = dynamic_cast<pane::Node*>(sender);
    leave(); // first, because it closes the dialogs above
    // The back key and a tap beside the frame pass null, so they leave without following the
    // advice.
    if (button && button->tag() == kAdviceButton) advice_.DoPrompt();
    playStory();
}

void FightResultLayer::playStory() {
    CMainGameLayer* display = mainScreen();
    const _GUID story = FightRequest::TakeStory();
    // Without a main screen or a story nothing happens, and an open tip stays.
    if (!display || !story) return;
    TipInfoLayer::closeTip();
    display->PlayMissionAnimate(story);
}

void FightResultLayer::leave() {
    // Outside a fight the layer is one of the world's dialogs and is popped like them. Above a
    // fight it is hidden, and the fight itself is left.
    if (!FightScene::around(this)) return GameDialogs::shared()->popTopmostUI(this);
    setVisible(false);
    ExitFightScene(this);
}

void FightResultLayer::ExitFightScene(pane::Node* node) {
    if (FightScene* fight = FightScene::around(node)) fight->Leave();
}

} // namespace Hollowmere
