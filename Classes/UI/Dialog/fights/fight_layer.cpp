/*
 * Runs the controls laid over a fight: the delayed skip button, the speed switch, the leader's
 * life, the two side panels and the band that announces a skill. Creation ends in Begin, which
 * starts the wait for the skip button; entering then applies the speed, and leaving resets it. The
 * speed acts on the time scale of the shared loop and so reaches beyond this layer. Two static
 * flags outlive a layer and carry the chosen speed and the right to skip over to the next one.
 */
#include "Classes/UI/Dialog/fights/fight_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/chat/system_msg_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_config.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/battle/fighter_look.h"
#include "Classes/battle/formation.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/life_bar.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace Hollowmere {

namespace {

constexpr int kSkipWait = 7, kVipSkipWait = 1; // seconds

// Where the announcement of a skill shows its caster and its name, in parts of its width.
constexpr float kCasterPlace = 0.2f, kNamePlace = 0.66f;

} // namespace

// Last position of the speed switch, written by btnAccelerate and restored by enter in a later
// layer.
bool FightLayer::s_bAccelerate = false;
bool FightLayer::s_bTimeBtn = false;

const LayoutNeeds FightLayer::kNeeds = NeedsOf<FightLayer>("ui/config/ui_config_fight.xml")
                                           .part(1, &FightLayer::bar_)
                                           .part(2, &FightLayer::result_)
                                           .part(3, &FightLayer::accelerate_)
                                           .part(10, &FightLayer::texts_)
                                           .part(20, &FightLayer::leftPanel_)
                                           .part(30, &FightLayer::rightPanel_)
                                           .part(40, &FightLayer::skill_)
                                           .part(41, &FightLayer::skillBand_)
                                           .part(42, &FightLayer::portrait_)
                                           .part(43, &FightLayer::skillName_)
                                           .part(44, &FightLayer::caster_)
                                           .part(45, &FightLayer::skillFlare_)
                                           .part(46, &FightLayer::secrets_)
                                           .part(50, &FightLayer::words_)
                                           .part(70, &FightLayer::leader_)
                                           .part(71, &FightLayer::leaderHead_)
                                           .part(72, &FightLayer::leaderName_)
                                           .part(73, &FightLayer::leaderLife_)
                                           .callback("btnResult", &FightLayer::btnResult)
                                           .callback("btnAccelerate", &FightLayer::btnAccelerate);

bool FightLayer::initAfterCreate() {
    constexpr int kGuide = 47;
    m_nNewbieGuideId = kGuide;
    constexpr float kLowerEdge = 48; // above it, the messages would cover the fighters
    news_ = makeFromLayout<SystemMsgLayer>(this);
    if (news_) news_->setPosition({news_->position().x, kLowerEdge});
    // The exchange hands over the old value: a layer created while the flag is still false can't
    // use the timed skip button, and those after it can. It must precede Begin, which reads
    // mayBeSkipped_.
    mayBeSkipped_ = std::exchange(s_bTimeBtn, true);
    Begin();
    return true;
}

void FightLayer::Begin() {
    explainBar();
    if (!mayBeSkipped_) return;
    SetShown(result_, false);
    const VipCapability* vip = VipOf(leadHero().get());
    setSecs(vip && vip->FightSkip ? kVipSkipWait : kSkipWait);
}

void FightLayer::explainBar() {
    constexpr int kPractised = 4; // level at which nobody needs the words any more
    constexpr float kRead = 5;    // seconds, after which the words leave room for the fighters
    const auto hero = leadHero();
    for (const auto& word : words_) {
        // A hero of level 3 still sees the words, one of level 4 doesn't, and without a hero they
        // stay hidden.
        SetShown(word, hero && hero->get_Level() < kPractised);
        if (!word) continue;
        // Drops a countdown that is still running, so that a repeated call gives the full reading
        // time again.
        word->stopAllMotions();
        word->run(pane::Sequence::create({pane::delay(kRead), pane::hide()}));
    }
}

void FightLayer::enter() {
    CommonLayer::enter();
    // The usual speed is the starting point, and it stays if the switch is missing or hidden, even
    // when the fast one was chosen before.
    setSpeed(kUsualSpeed);
    if (!s_bAccelerate || !accelerate_ || !accelerate_->visible()) return;
    // Must come before the call below, which reads the speed from the switch.
    accelerate_->setChecked(true);
    btnAccelerate(accelerate_);
}

void FightLayer::exit() {
    // The time scale belongs to the shared loop, so without this the rest of the game would go on
    // at the speed of the fight.
    pane::Loop::shared().timers().setTimeScale(1);
    CommonLayer::exit();
}

// Touches only the switch: hiding it changes neither the current speed nor the remembered choice.
void FightLayer::showAccelerate(bool shown) {
    if (!accelerate_) return;
    accelerate_->setTitle(TR("加速"));
    accelerate_->setVisible(shown);
}

void FightLayer::ShowLeader(const QVFormationState& leader) {
    if (!leader_ || !leaderHead_ || !leaderName_ || !leaderLife_ || leader.maximumLife <= 0) return;
    // Picture and name are filled in only while the panel is hidden. Later calls just move the
    // life bar, so another leader would appear under the old name unless the panel is hidden
    // first.
    if (!leader_->visible()) {
        const XString& head = leader.unit->get_BattleAttribute()->HeadIcon_ActionBar;
        if (pane::Texture* picture = pane::TextureStore::shared().load(head))
            leaderHead_->setTexture(picture);
        leaderName_->setText(leader.unit->get_Name());
        leader_->setVisible(true);
    }
    leaderLife_->setPercentage(LifeBar(leader.shownLife, leader.maximumLife, !leader.hasFallen));
}

// A negative count hides the panel, and 0 is shown like 1. Each side owns two neighbouring labels
// in texts_, so side must be 0 or 1: side 1 with count 0 fills texts_[2] and texts_[3] from the
// entries LivesAdd1_1 and LivesAdd1_2.
void FightLayer::SetLivesAdd(int side, int count) {
    pane::Node* panel = side ? rightPanel_ : leftPanel_;
    CTTFLabel* number = texts_[size_t(side) * 2];
    CTTFLabel* effect = texts_[size_t(side) * 2 + 1];
    if (!panel || !number || !effect) return;
    panel->setVisible(count >= 0);
    if (count < 0) return;
    count = std::max(count, 1);
    number->setText(ConvertLanguageString(FightConfig("fightscene/LivesAdd%d_1", count)));
    effect->setText(ConvertLanguageString(FightConfig("fightscene/LivesAdd%d_2", count)));
    for (CTTFLabel* label : {number, effect})
        label->setColor(FightColor("fightscene/LivesAddColor%d", count));
}

/** The portrait of a fighter, in rage if he has such a one. */
static std::string portraitOf(const QVBattleUnit& fighter, bool isFoe) {
    // For example, a/head/b.png becomes a/portrait/b.png. If PictureOf leaves that as it is,
    // a/portrait/b_fierce.png is tried next, then a/portrait/b_cross.png, and the plain portrait
    // is the last resort. That one may not exist either, so showCaster checks it again.
    constexpr std::string_view kHead = "/head/", kPortrait = "/portrait/";
    std::string file = fighter.get_BattleAttribute()->HeadIcon_ActionBar.c_str();
    if (const size_t folder = file.find(kHead); folder != std::string::npos)
        file.replace(folder, kHead.size(), kPortrait);
    file = PictureOf(fighter, isFoe, file.c_str()).c_str();
    const size_t end = file.rfind('.');
    for (const char* mood : {"_fierce", "_cross"}) {
        const std::string inRage = file.substr(0, end) + mood + ".png";
        if (hasDataFile(inRage.c_str())) return inRage;
    }
    return file;
}

/** Shows the portrait, or the figure of a fighter that has none. */
void FightLayer::showCaster(const QVBattleUnit& fighter, bool isFoe) {
    constexpr float kFigure = 2.4f; // scale
    const std::string file = portraitOf(fighter, isFoe);
    const bool painted = hasDataFile(file.c_str());
    portrait_->setVisible(painted);
    // The figure of the previous caster goes in either case, or it would stand beside the new
    // portrait.
    casterFigure_.leave();
    if (!painted)
        casterFigure_.show(*caster_, FigureOf(fighter, isFoe), ActionShape::kReady, {}, kFigure);
    else if (pane::Texture* picture = pane::TextureStore::shared().load(file.c_str()))
        portrait_->setTexture(picture);
}

// Fills the band for one skill and starts three motions side by side: of the name, the caster and
// the band itself. Each is stopped and put back to its start first, so a new announcement may
// interrupt one that is still running. Only secrets_ may be missing; without any other part
// nothing is shown.
void FightLayer::Announce(const QVBattleUnit& fighter, const char* name, pane::Rgb light,
                          bool onRight, float seconds) {
    constexpr float kFlight = 0.16f, kShown = 0.8f, kDrift = 26;
    constexpr float kLanding = 0.14f, kFrom = 2.2f; // the name is stamped onto its band
    if (!skill_ || !skillBand_ || !skillFlare_ || !skillName_ || !caster_ || !portrait_) return;
    showCaster(fighter, /* isFoe */ onRight);
    skillName_->setText(name);
    skillFlare_->setColor(light);
    const float width = skill_->contentSize().width, side = onRight ? -1.f : 1.f;
    // Mirrors a place for the right side: with a width of 500 the caster stands at 100 on the left
    // and at 400 on the right, the name at 330 and 170.
    const auto along = [=](float part) { return width * (onRight ? 1 - part : part); };
    // A negative scale flips these parts to face the other way. The name and the secrets are only
    // moved, as flipped text would be unreadable.
    for (pane::Node* part :
         {skillBand_.get(), static_cast<pane::Node*>(skillFlare_.get()), caster_.get()})
        part->setScaleX(side);
    skillName_->setPosition({along(kNamePlace), skillName_->position().y});
    SetText(secrets_, SecretsOf(fighter));
    if (secrets_) secrets_->setPosition({along(kNamePlace), secrets_->position().y});
    skillName_->stopAllMotions();
    skillName_->setScale(kFrom);
    skillName_->setOpacity(0);
    // The name stays transparent until the band has arrived after kFlight, then appears and
    // shrinks from 2.2 to its normal size.
    skillName_->run(pane::Sequence::create(
        {pane::delay(kFlight), pane::fadeTo(0.02f, 255),
         pane::Ease::create(pane::scaleTo(kLanding, 1, 1), pane::ease::rateIn, 2)}));
    // The caster comes from further away than the band, moves on slowly, and may leave before it.
    const pane::Vec2 stand{along(kCasterPlace), caster_->position().y};
    const pane::Vec2 outside = stand - pane::Vec2{side * width / 2, 0};
    caster_->stopAllMotions();
    caster_->setPosition(outside);
    // The caster starts to leave after 0.256 + seconds, the band after 0.96, so with less than
    // about 0.7 seconds the caster goes first. The last move has a fixed goal, so the drift before
    // it doesn't matter.
    caster_->run(pane::Sequence::create(
        {pane::Ease::create(pane::moveTo(1.6f * kFlight, stand), pane::ease::rateOut, 3),
         pane::moveBy(seconds, {side * kDrift, 0}),
         pane::Ease::create(pane::moveTo(kFlight, outside), pane::ease::rateIn, 2)}));

    const float height = skill_->position().y, edge = contentSize().width;
    // With an edge of 1000 and a width of 500, the band slides from 1000 to 500 on the right, and
    // from -500 to 0 on the left.
    const float start = onRight ? edge : -width, goal = onRight ? edge - width : 0;
    GameSound::shared()->PlaySound(FightConfig("fightscene/SkillSound"), false);
    skill_->stopAllMotions();
    skill_->setPosition({start, height});
    skill_->setVisible(true);
    skill_->run(pane::Sequence::create(
        {pane::Ease::create(pane::moveTo(kFlight, {goal, height}), pane::ease::rateOut, 2),
         pane::delay(kShown),
         pane::Ease::create(pane::moveTo(kFlight, {start, height}), pane::ease::rateIn, 2),
         pane::hide()}));
}

void FightLayer::HideControls() {
    // Ends the wait first, because a later checkTime would bring the skip button back.
    setSecs(0);
    for (pane::Node* control :
         {bar_ ? bar_->parent() : nullptr, leftPanel_.get(), rightPanel_.get(), leader_.get(),
          skill_.get(), result_.get(), news_.get(), static_cast<pane::Node*>(accelerate_.get())})
        if (control) control->setVisible(false);
}

// Skipping

void FightLayer::setSecs(int seconds) {
    unschedule(&FightLayer::checkTime);
    if (seconds <= 0) return;
    // The VIP value serves as a mark rather than a duration: the time is already reached, and the
    // button appears at the first tick. Otherwise the clock is checked about once a second, so the
    // button can come slightly late.
    const bool atOnce = seconds == kVipSkipWait;
    skipTime_ = pane::Clock::seconds() + (atOnce ? 0 : seconds);
    schedule(&FightLayer::checkTime, atOnce ? 0.01f : 1);
}

void FightLayer::checkTime(float) {
    if (pane::Clock::seconds() < skipTime_) return;
    if (result_) result_->setVisible(true);
    for (const auto& word : words_) SetShown(word, false); // the button would cover them
    // Unschedules this check, which would otherwise go on repeating.
    setSecs(0);
}

void FightLayer::btnResult(pane::Object*) {
    FightScene* fight = FightScene::around(this);
    if (fight && leadHero()) fight->Skip();
}

// Speed

void FightLayer::SlowDown(float seconds) {
    // Leaves speed_ untouched. The action reads it only when it runs, so a switch made during the
    // slow phase decides the speed that follows.
    constexpr float kSlow = 0.3f; // of the chosen speed
    pane::Loop::shared().timers().setTimeScale(kSlow * speed_);
    runAfter(*this, seconds,
             InvokeAction::create([this] { pane::Loop::shared().timers().setTimeScale(speed_); }));
}

// Keeps speed_ in step with the time scale, since SlowDown multiplies it and later returns to it.
void FightLayer::setSpeed(float speed) {
    speed_ = speed;
    pane::Loop::shared().timers().setTimeScale(speed);
}

/** A swipe to the side where the switch stands already changes nothing. */
void FightLayer::btnAccelerate(pane::Object*) {
    // The position is read, not toggled, which lets enter call this after setting the switch.
    // Without a switch the choice becomes the usual speed.
    s_bAccelerate = accelerate_ && accelerate_->getChecked();
    setSpeed(s_bAccelerate ? kHighSpeed : kUsualSpeed);
}

} // namespace Hollowmere
