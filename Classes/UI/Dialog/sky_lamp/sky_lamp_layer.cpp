/*
 * Runs the sky-lamp table: three lanterns to turn, a blow that adds lamps to them and an offer to
 * double the gain. The state lives in the subject, and its Cards decide what is drawn: 0 is an
 * unturned lantern, a positive number is one whose lamps are flying, and a negative one is done. A
 * turn goes from a tap or a held button to FlipCard, comes back through onSkylampChanged, plays
 * the flight, and ends in synchCard, whose answer redraws the table. Taps during a flight wait in
 * next_ until that answer.
 */
#include "Classes/UI/Dialog/sky_lamp/sky_lamp_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/samsara/dungeon_samsara.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/map/image_shape.h"
#include "Classes/subject/sky_lamp_subject.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace Hollowmere {

namespace {

constexpr int kInFront = 1000;
// The tags of the three buttons follow each other from here, and FlipCardCallback subtracts it to
// find the card: tag 22 is card 1.
constexpr int kFirstFlip = 21; // tag of a button

/** Shows the part in its original size. */
void showWhole(pane::Node* part, bool shown) {
    if (!part) return;
    part->setVisible(shown);
    // The flight and showCard shrink lanterns to 0, so a part that is shown again needs its scale
    // back.
    part->setScale(1);
}

void setBtnEnable(CMenuTTFLabel* button, bool enabled) {
    if (button) button->setEnabled(enabled);
}

} // namespace

const LayoutNeeds SkyLampLayer::kNeeds =
    NeedsOf<SkyLampLayer>("ui/config/ui_config_sky_lamp.xml")
        .part(11, &SkyLampLayer::ingots_)
        .part(12, &SkyLampLayer::count_)
        .part(13, &SkyLampLayer::turns_)
        .part(14, &SkyLampLayer::blowPrice_)
        .part(15, &SkyLampLayer::blow_)
        .part(16, &SkyLampLayer::double_)
        .part(17, &SkyLampLayer::doublePrice_)
        .part(kFirstFlip, &SkyLampLayer::flips_)
        .part(31, &SkyLampLayer::values_)
        .part(41, &SkyLampLayer::lanterns_)
        .part(51, &SkyLampLayer::faces_)
        .part(61, &SkyLampLayer::gains_)
        .callback("hideCallback", &SkyLampLayer::hideCallback)
        .callback("blownCallback", &SkyLampLayer::blownCallback)
        .callback("doubleCallback", &SkyLampLayer::doubleCallback)
        .callback("FlipCardCallback", &SkyLampLayer::FlipCardCallback)
        .callback("gotoTower", &SkyLampLayer::btnGoToTowerCallback);

SkyLampLayer::SkyLampLayer() {
    m_nNewbieGuideId = 18;
}

SkyLampLayer::~SkyLampLayer() = default;

bool SkyLampLayer::initAfterCreate() {
    // The price is a constant, so it is written once here and refreshData leaves it alone.
    LayoutFormat().fill(doublePrice_.get(), SkylampState::kDoublePrice);
    for (size_t card = 0; card < kCards; ++card) {
        if (!lanterns_[card]) continue;
        // Has to be stored before a lantern can fly, and before refreshData below, which puts the
        // lanterns back at these places.
        places_[card] = lanterns_[card]->position();
        const REF<ImageShape> highlight(new ImageShape);
        highlight->set_SpriteFile(GameConfig::shared()->get_ConfigText("DungeonBanquet/select"));
        highlight->set_ShowSize({200, 240}); // around the whole lantern
        highlight->get_Node()->setPosition(lanterns_[card]->position());
        addChild(highlight->get_Node(), kInFront);
        highlights_[card] = highlight;
    }
    if (count_) count_->initData(ValueIcon_SkyLamps, 0);
    refreshData();
    if (const auto hero = leadHero()) {
        ofValues_ =
            hero->SingleValueChanged.subscribe({this, &SkyLampLayer::onSkyLampCountChanged});
        ofMoney_ = hero->CurrencyChanged.subscribe(
            [this](MoneyClassify kind, int amount, int, ValueChangedEvent) {
                // Other money doesn't matter to the offers. Only the amount and the two offers are
                // renewed, because a full refresh would also reset the lanterns.
                if (kind != Money_Ingots) return;
                showIngots(amount);
                if (const auto lamps = heroSubject<QVSkylampSubject>()) showOffers(*lamps);
            });
    }
    if (const auto lamps = heroSubject<QVSkylampSubject>())
        ofLamps_ = lamps->SkylampChanged.subscribe({this, &SkyLampLayer::onSkylampChanged});
    // Gives flyWhileHeld the passed time, from which press_ decides when a held button is due.
    schedule(&SkyLampLayer::flyWhileHeld);
    return true;
}

// The table

void SkyLampLayer::refreshData() {
    constexpr int kNoMore = 9; // remaining turns
    const auto hero = leadHero();
    if (!hero) return;
    const int count = hero->get_SingleValue(SingleValue_SkyLamps);
    showIngots(hero->get_Currency(Money_Ingots));
    // Below the limit the plain number is shown, and from the limit on a text that adds the word
    // for full.
    if (count_ && count < SkylampState::kMostLamps) count_->setValue(count);
    if (count_ && count >= SkylampState::kMostLamps)
        count_->setString(PYX::FormatTranslated("%d(满)", count));
    const auto lamps = heroSubject<QVSkylampSubject>();
    if (!lamps) return;
    showTurns(*lamps);
    // The first blow is free, so the price appears as soon as Blows is no longer 0.
    SetText(blowPrice_, lamps->Blows == 0
                            ? XString(TR("免费 1 次"))
                            : PYX::FormatTranslated("花费 %d 元宝", SkylampState::kBlowPrice));
    // From the tenth turn on the table is at rest. It returns here because showCard and showOffers
    // would enable buttons again.
    if (lamps->Turns > kNoMore) return noChangeToflip();
    for (size_t card = 0; card < kCards; ++card) showCard(*lamps, card);
    showOffers(*lamps);
}

void SkyLampLayer::showIngots(int amount) {
    if (ingots_) ingots_->setValue(amount);
}

void SkyLampLayer::showOffers(const QVSkylampSubject& lamps) {
    // One positive card is enough to block both offers: with the cards -3, 5 and 0 the greatest is
    // 5, so lamps are flying. With -3, 0 and 0 the subject alone decides.
    const bool fly = std::ranges::max(lamps.Cards) > 0; // the cards are then requested again
    setBtnEnable(blow_, !fly && lamps.IsBlownable());
    setBtnEnable(double_, !fly && lamps.IsDoubleable());
}

void SkyLampLayer::showTurns(const QVSkylampSubject& lamps) {
    // Turns counts the used turns and the label shows the rest. The clamp keeps the label between
    // 0 and kTurns, even if the count is out of range.
    SetText(turns_, SkylampState::kTurns - std::clamp(lamps.Turns, 0, SkylampState::kTurns));
}

/** A negative card was already turned, a card of 0 still hides its lamps. */
void SkyLampLayer::showCard(const QVSkylampSubject& lamps, size_t card) {
    const int value = lamps.Cards[card];
    const bool hasTurns = SkylampState::IsBelow(lamps.Turns, SkylampState::kTurns);
    CommonSprite* lantern = lanterns_[card];
    SetText(values_[card], value);
    SetShown(values_[card], value > 0);
    // The end of a long press asks nothing, although its own lantern has flown.
    const bool isExplained = value != 0 && !press_.hasActed();
    enableUnless(flips_[card], isExplained ? TR("这盏灯已经飞走了") : "");
    // Has to follow enableUnless. After a long press the reason is left empty although the lantern
    // is gone, and this line still disables the button.
    setBtnEnable(flips_[card], value == 0);
    // The ready look needs a turn that is left, while the button stays enabled without one.
    showReady(flips_[card], hasTurns && value == 0);
    if (highlights_[card]) highlights_[card]->set_Visible(value >= 0 && lamps.Double && hasTurns);
    // A finished lantern shrinks away within half a second. The return keeps the lines below from
    // stopping that motion and putting the lantern back.
    if (value < 0) {
        SetShown(faces_[card], false);
        if (lantern && lantern->visible()) lantern->run(pane::scaleTo(0.5f, 0, 0));
        return;
    }
    if (lantern) {
        constexpr pane::Rgb kLit{255, 255, 255}, kOut{110, 110, 130};
        lantern->setColor(hasTurns ? kLit : kOut);
        // A motion that still runs would carry the lantern away again after its place is restored.
        lantern->stopAllMotions();
        lantern->setPosition(places_[card]);
    }
    showWhole(lantern, value == 0);
    showWhole(faces_[card], value > 0);
}

void SkyLampLayer::disableAll() {
    setBtnEnable(blow_, false);
    setBtnEnable(double_, false);
    for (const auto& flip : flips_) setBtnEnable(flip, false);
}

// Shows all lanterns as unturned and whole, with no numbers, faces or highlights, and with every
// button disabled.
void SkyLampLayer::noChangeToflip() {
    disableAll();
    for (size_t card = 0; card < kCards; ++card) {
        if (lanterns_[card]) lanterns_[card]->setPosition(places_[card]);
        showWhole(lanterns_[card], true);
        showWhole(faces_[card], false);
        SetShown(values_[card], false);
        if (highlights_[card]) highlights_[card]->set_Visible(false);
    }
}

void SkyLampLayer::onSkyLampCountChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    if (kind == SingleValue_SkyLamps) refreshData();
}

// Answers of the server

/** All buttons are disabled until the answer arrives, so a lost request is repeated. */
void SkyLampLayer::synchCard() {
    // The flying lamps are children of the faces, so this removes them, including those that
    // haven't arrived yet.
    for (const auto& face : faces_)
        if (face) face->removeAllChildren();
    const auto lamps = heroSubject<QVSkylampSubject>();
    if (!lamps) return;
    lamps->SynchCard();
    awaitAnswer(*this, {this, &SkyLampLayer::synchCard});
}

void SkyLampLayer::synchLeftTime() {
    if (const auto lamps = heroSubject<QVSkylampSubject>()) lamps->SynchLeftTime();
}

void SkyLampLayer::onSkylampChanged(QVSkylampSubject* lamps, int event) {
    // This event brings the number of turns alone. It returns before answerCame, so a request for
    // the cards is still awaited.
    if (event == QVSkylampSubject::kTurnsCame) {
        showTurns(*lamps);
        CMainGameLayer* display = mainScreen();
        if (auto* tower = display ? display->getDungeonSamsara(true) : nullptr)
            tower->VisibleBtnSkyLampAnima();
        return;
    }
    answerCame(*this);
    // A positive card has just been turned. The flight starts instead of a refresh, which would
    // hide the lantern at once. next_ and expectedBlows_ stay untouched until the flight has ended
    // and the next answer comes.
    for (size_t card = 0; card < kCards; ++card)
        if (lamps->Cards[card] > 0) return FlipCardGetlamp(card, lamps->Cards[card]);
    refreshData();
    // The waiting tap is cleared even when the dialog is hidden, so it can't turn a lantern when
    // the dialog is opened later.
    if (const auto next = std::exchange(next_, {}); next && visible()) lamps->FlipCard(*next);
    // The expectation is cleared by any answer that gets here, and the gain is played only if the
    // count matches. After an accepted blow with Blows at 1, the answer has to bring 2.
    if (std::exchange(expectedBlows_, kNotBlowing) == lamps->Blows) showBlow(*lamps);
}

void SkyLampLayer::showBlow(const QVSkylampSubject& lamps) {
    if (lamps.Blows == 1) SecondTap::rest(); // the next one isn't free, so it has to be meant
    // Only unturned lanterns show the gain, as the others have no lamps left to add to.
    for (size_t card = 0; card < kCards; ++card)
        if (lamps.Cards[card] == 0) playGain(gains_[card], SkylampState::kMoreByBlow);
}

/** The lantern rises into the sky, and its lamps fly to the others. Then the cards are requested
 *  again. */
void SkyLampLayer::FlipCardGetlamp(size_t card, int lamps) {
    constexpr float kRise = 1, kFlight = 2.4f;
    constexpr pane::Vec2 kAway{0, 170};
    CommonSprite *lantern = lanterns_[card], *face = faces_[card];
    if (!lantern || !face) return;
    SetText(values_[card], lamps);
    SetShown(values_[card], true);
    // Everything is blocked first, and then the unturned lanterns are opened again, so that a tap
    // during the flight can be kept in next_. The offers stay blocked.
    disableAll();
    if (const auto game = heroSubject<QVSkylampSubject>())
        for (size_t other = 0; other < kCards; ++other)
            setBtnEnable(flips_[other], game->Cards[other] == 0); // a tap is meant for afterwards
    lantern->run(pane::Together::create(
        {pane::Ease::create(pane::moveBy(kRise, kAway), pane::ease::sineIn),
         pane::Ease::create(pane::scaleTo(kRise, 0, 0), pane::ease::sineIn)}));
    fly(*face, lamps);
    // The face appears after 1 s, when the lantern has gone, and 2.4 s later synchCard runs. The
    // whole flight takes 3.4 s, and lamps still on their way are then removed with the children of
    // the face.
    face->run(pane::Sequence::create({pane::delay(kRise), pane::show(), pane::delay(kFlight),
                                      pane::call({this, &SkyLampLayer::synchCard})}));
    synchLeftTime();
}

void SkyLampLayer::fly(CommonSprite& from, int lamps) {
    constexpr size_t kPicture = 19;
    const auto& pictures = UIXMLMgr::sharedUIXMLMgr()->IconPath;
    // Without a picture for the lamps the flight is left out, but the caller still runs its own
    // motions and requests the cards.
    if (pictures.size() <= kPicture) return;
    const pane::Size size = from.contentSize();
    for (int i = 0; i < std::min(lamps, SkylampState::kMostLamps); ++i) {
        pane::Sprite* lamp = pane::Sprite::create(pictures[kPicture]);
        if (!lamp) return;
        // Places the lamps at random within 50 points before the middle: a side of 100 gives 0 to
        // 49, a side of 200 gives 50 to 99.
        const auto scatter = [](float side) { return float(lrand48() % 50) + side / 2 - 50; };
        lamp->setPosition({scatter(size.width), scatter(size.height)});
        from.addChild(lamp, kInFront);
        if (!count_) continue;
        const pane::Size goal = count_->contentSize();
        // The lamps are children of the face, so the middle of the counter is converted through
        // world coordinates into those of the face.
        const pane::Vec2 target = from.toLocal(count_->toWorld({goal.width / 2, goal.height / 2}));
        // Each lamp starts a tenth of a second after the one before and also flies that much
        // longer. Lamp 0 starts at 1 s and arrives at 2 s, lamp 5 starts at 1.5 s and arrives at 3
        // s.
        const float later = float(i) / 10;
        lamp->run(pane::Sequence::create(
            {pane::delay(1 + later),
             pane::Together::create({pane::moveTo(1 + later, target),
                                     pane::Sequence::create({pane::delay(0.65f + later),
                                                             pane::fadeOut(0.25f + later)})})}));
    }
}

// Actions

void SkyLampLayer::hideCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

void SkyLampLayer::blownCallback(pane::Object*) {
    const auto lamps = heroSubject<QVSkylampSubject>();
    // Set only if the blow was accepted, so that onSkylampChanged can tell its answer from other
    // changes.
    if (lamps && lamps->Blown()) expectedBlows_ = lamps->Blows + 1;
}

void SkyLampLayer::doubleCallback(pane::Object*) {
    constexpr int kPrice = SkylampState::kDoublePrice;
    if (heroSubject<QVSkylampSubject>())
        askToPay(this, PYX::FormatTranslated("开启双倍收获将花费%d个元宝.\n确定吗?", kPrice),
                 kPrice, {"Skylamp/Double", TR("收天灯")},
                 [] {
                     // The subject is looked up again, because the hero may have changed or gone
                     // by the time the question is answered.
                     if (const auto lamps = heroSubject<QVSkylampSubject>()) lamps->OpenDouble();
                 },
                 {.title = TR("双倍收灯"), .picture = "ui/image/icon/item/sky_lamp.png"});
}

void SkyLampLayer::FlipCardCallback(pane::Object* button) {
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    const auto lamps = heroSubject<QVSkylampSubject>();
    // The click that ends a long press is ignored, otherwise letting go would turn one more
    // lantern.
    if (!pressed || !lamps || press_.endsWithClick()) return;
    const auto card = unsigned(pressed->tag() - kFirstFlip);
    // During a flight the tap is only noted. A later tap overwrites it, so the last one counts.
    if (std::ranges::max(lamps->Cards) > 0)
        next_ = card;
    else
        lamps->FlipCard(card);
}

/** While a button is held, its lantern flies first, and then one after the other. */
void SkyLampLayer::flyWhileHeld(float seconds) {
    const auto lamps = heroSubject<QVSkylampSubject>();
    // A flight disables the button of its lantern.
    const auto held = std::ranges::find_if(flips_, [this](const auto& flip) {
        // Before the press has acted, the button must be enabled. Afterwards its own lantern has
        // flown and it is disabled, but holding it still counts.
        return press_.isOn(flip.get()) && (flip->enabled() || press_.hasActed());
    });
    const bool isHeld = held != flips_.end();
    // isDue comes first in the condition, so press_ hears about the held or released button even
    // while an answer is awaited.
    if (!press_.isDue(isHeld && visible() && lamps, seconds) || awaitsAnswer(*this)) return;
    if (std::ranges::max(lamps->Cards) > 0) return; // the last one is still on its way
    auto card = unsigned(held - flips_.begin());
    // Once the lantern of the held button is gone, the first unturned one follows: with -4, 0 and
    // 0 that is card 1. If none is left, the result is 3, one past the last card, and IsFlipable
    // has to refuse it to end the press.
    if (lamps->Cards[card] != 0)
        card = unsigned(std::ranges::find(lamps->Cards, 0) - lamps->Cards.begin());
    if (!lamps->IsFlipable(card)) return press_.stop();
    // A turn that was refused doesn't count as acted, so the button must still be enabled for the
    // press to go on.
    if (lamps->FlipCard(card)) press_.acted();
}

void SkyLampLayer::btnGoToTowerCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->btnScdDungeonSamsaraCallback();
}

} // namespace Hollowmere
