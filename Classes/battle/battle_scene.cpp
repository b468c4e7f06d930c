/*
 * Turns the replay of a recorded battle into moving figures, effects, sounds and camera work.
 * While the record lasts, each frame either lets a pause run on or reads at most one step of time,
 * and the hooks called by the reader start what is seen. A plain attack is struck at once; a skill
 * is kept in flight_ behind a pause and struck by a later frame. The fighters' states are
 * therefore ahead of the picture, which is why life and shownLife are kept apart. Once the record
 * is finished, a short wait leads to the cheer and then to the result.
 */
#include "Classes/battle/battle_scene.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/application/sound.h"
#include "Classes/battle/crowd.h"
#include "Classes/battle/danger.h"
#include "Classes/battle/excursion.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/battle/fight_config.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/battle/fight_stage.h"
#include "Classes/battle/skill_look.h"
#include "Classes/battle/strike.h"
#include "Classes/battle/turn_bar.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/camera_change_action.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/shape_function.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr float kBeat = 0.1f;       // seconds between two steps of the record
constexpr float kLongestFrame = 1;  // a longer frame counts as this long
constexpr float kBeforeBlow = 0.4f; // seconds from the start of a skill to its hit
constexpr float kFocusTime = 0.3f;  // seconds in which the view moves
constexpr float kUntilCheer = 0.8f; // seconds after the last hit
constexpr float kUntilResult = 3;
constexpr int kAfterSkill = 700; // ms
// An effect is removed by the name under which it was added, so both calls must use the same
// constant.
constexpr char kCasting[] = "SingEffect", kAngry[] = "anger";

/** From the left end of both teams to their right end, with room for their bodies. */
std::pair<float, float> widthOf(const std::vector<QVBattlePlayer::State>& fighters,
                                const ActionShape& caster) {
    // The range starts from the caster, so it is never empty even if nobody else stands. A caster
    // at x 300 with others at 200 and 500 gives 90 to 610. The fallen and units without a figure
    // do not widen it.
    constexpr float kAside = 110;
    const float middle = caster.get_Location().x;
    std::pair range{middle - kAside, middle + kAside};
    for (const auto& state : fighters)
        if (const ActionShape* figure = state->hasFallen ? nullptr : state->unit->GetActionShape())
            range = {std::min(range.first, figure->get_Location().x - kAside),
                     std::max(range.second, figure->get_Location().x + kAside)};
    return range;
}

/** Where the picture may end below those who stand in front. */
float footOf(const std::vector<QVBattlePlayer::State>& fighters, const ActionShape& caster) {
    constexpr float kBelow = 60;
    // Smaller y is lower in the picture: a caster at 220 with others at 240 and 200 gives 200 - 60
    // = 140.
    float lowest = caster.get_Location().y;
    for (const auto& state : fighters)
        if (const ActionShape* figure = state->hasFallen ? nullptr : state->unit->GetActionShape())
            lowest = std::min(lowest, figure->get_Location().y);
    return lowest - kBelow;
}

} // namespace

bool QVBattleScene::InitScene() {
    return LoadScene("scene/" + get_SceneName());
}

void QVBattleScene::DetachScene() {
    // The states can outlive the scene, because hits share them. Figures and icons are let go
    // before the base class detaches the scene; without a headIcon, OnPlayActionChanged leaves the
    // bar alone.
    for (const State& state : get_States()) {
        state->unit->ClearShow();
        state->headIcon = nullptr;
    }
    SceneWithRole::DetachScene();
}

// Time

void QVBattleScene::update(float seconds) {
    UpdateCamera();
    for (const State& state : get_States()) {
        state->unit->get_Move().update(seconds);
        state->headRests = std::max(state->headRests - seconds, 0.f);
    }
    shakeUnderLeaders(seconds);
    showLives();
    if (!cheered_) ShowDanger(get_States(), homeSide_, seconds);
    const State leader = phase_ == Phase::ResultShown ? nullptr : FindLeader();
    if (leader && fight_.get_FightLayer()) fight_.get_FightLayer()->ShowLeader(*leader);
    const auto caster = focusReleased_ ? nullptr : caster_.lock();
    fight_.get_Stage()->Follow(get_States(), caster ? caster->GetActionShape() : nullptr, seconds);
    // Must be cleared before updatePause, which sets it again as long as the pause lasts. When the
    // pause ends in this frame it stays false, and reading goes on without losing a frame.
    busy_ = false;
    updatePause(seconds);
    if (busy_ || phase_ == Phase::ResultShown) return;
    if (phase_ == Phase::Reading) return readSteps(seconds);
    finishedFor_ += seconds;
    // The cheer waits for calm, but the result does not: if the figures are still not calm after 3
    // s, the result appears without a cheer.
    if (!cheered_ && finishedFor_ > kUntilCheer && FightStage::IsCalm(get_States())) cheer();
    if (finishedFor_ <= kUntilResult) return;
    phase_ = Phase::ResultShown;
    fight_.ShowResult();
}

/** The ground feels each step of a leader. */
void QVBattleScene::shakeUnderLeaders(float seconds) {
    constexpr float kStep = 0.22f, kStrength = 0.32f; // seconds
    const bool runs = std::ranges::any_of(get_States(), [](const State& state) {
        return !state->hasFallen && state->unit->get_Move().get_Moving() && IsLeader(*state->unit);
    });
    // The time starts again from zero when no leader runs, so the first shake comes after 0.22 s
    // of running. Leaders of both sides count, and several running together still cause one shake.
    steppedFor_ = runs ? steppedFor_ + seconds : 0;
    if (steppedFor_ < kStep) return;
    steppedFor_ = 0;
    fight_.get_Stage()->Shake(kStrength);
}

/** All units that are still alive have won, unless the time is over. */
void QVBattleScene::cheer() {
    // Also stops ShowDanger in update, which could otherwise set the fear again that is cleared
    // below.
    cheered_ = true;
    const bool isDecided = decidesFight(); // the last figure may still have to fall
    for (const State& state : get_States()) {
        state->fear = -1;
        state->mode = QVFormationState::kWaiting; // nobody gathers strength any more
        ActionShape* figure = state->life > 0 ? state->unit->GetActionShape() : nullptr;
        if (!figure) continue;
        // When both sides still have living units, nobody has won: the survivors keep their pose
        // and only their head nodes are hidden.
        if (isDecided) figure->set_ActName(kCheer, true, true);
        state->unit->get_HeadNode()->setVisible(false);
    }
}

void QVBattleScene::updatePause(float seconds) {
    if (pauseLength_ <= 0) return;
    pauseElapsed_ += seconds;
    if (pauseElapsed_ > pauseLength_) {
        // A length of zero or less means that there is no pause.
        pauseLength_ = -1;
        if (flight_.attacker) Attack(flight_); // only if the frame was longer than the pause
        if (!focusReleased_) SetFocusMode(false, {});
        fight_.get_Stage()->get_Light().ShowOnly(get_States(), {});
        return;
    }
    busy_ = true;
    if (pauseElapsed_ > kBeat) turnToOpponents(); // the last steps have been made
    // Comes before the test for the view because it can lengthen the pause by the caster's step;
    // the release below must be measured from the new end. It starts kFocusTime early so that the
    // whole view is back when reading resumes.
    if (flight_.attacker && pauseElapsed_ > kBeforeBlow) updateFlight();
    if (!focusReleased_ && pauseElapsed_ > pauseLength_ - kFocusTime) SetFocusMode(false, {});
}

/** A skill also stops those who are running home: they wait with their faces to the fight. */
void QVBattleScene::turnToOpponents() {
    const auto caster = caster_.lock();
    for (const State& state : get_States()) {
        ActionShape* figure = state->unit->GetActionShape();
        // The caster is left out, since strike turns him towards his target.
        if (figure && state->unit != caster && !state->hasFallen)
            figure->SetFlip(state->side != homeSide_);
    }
}

void QVBattleScene::updateFlight() {
    // A negative moveTime_ marks a step that has not begun, so the move is ordered once, although
    // this runs in each frame until the blow.
    if (flight_.moveX >= 0 && moveTime_ < 0) {
        moveTime_ = flight_.attacker->MoveTo_Fight(flight_.moveX, flight_.moveY, true);
        pauseLength_ += moveTime_;
    }
    // A step of 0.5 s begins once 0.4 s have passed, so its blow falls after 0.9 s; without a step
    // it falls after 0.4 s. Attack empties flight_, which keeps updatePause from coming here
    // again.
    if (std::max(moveTime_, 0.f) + kBeforeBlow >= pauseElapsed_) return;
    Attack(flight_);
    if (!focusReleased_) SetFocusMode(false, {}); // whom it hits must be seen
}

/** At most one step is read, even after a long frame, so that no figure jumps. */
void QVBattleScene::readSteps(float seconds) {
    // A frame of 0.35 s leaves about 0.05 s here and still reads one step; the other full beats
    // are dropped, not made up later.
    accumulated_ += std::min(seconds, kLongestFrame);
    if (accumulated_ <= kBeat) return;
    while (accumulated_ > kBeat) accumulated_ -= kBeat;
    int result = 0;
    // Actions that take no time return 0 and are all played within the same step. If one of them
    // starts a skill, SetPause has set busy_ and the loop is left at once; the rest follows after
    // the pause.
    while (result == 0) {
        result = PlayOneAction();
        if (busy_) return;
    }
    // The step is over, so an attack still being collected is shown now instead of waiting for the
    // next action. Without an attacker this merely clears attack_.
    OnPlayAttack(attack_);
}

// Begins a pause that updatePause counts; a length of zero or less changes nothing. It also resets
// the view flag and the step time for the new skill, and has to run before announce, which reads
// pauseLength_.
void QVBattleScene::SetPause(int milliseconds) {
    if (milliseconds <= 0) return;
    busy_ = true;
    for (const State& state : get_States()) state->unit->get_Move().StayOnTarget();
    pauseElapsed_ = 0;
    focusReleased_ = false;
    moveTime_ = -1;
    pauseLength_ = float(milliseconds) / 1000;
}

// Plays the rest of the record in one call. With skips_ set, OnPlayAttack discards each attack, so
// no blow brings shownLife down; the loop after the reading therefore sets life bars and falls
// directly from the final states.
void QVBattleScene::SkipToEnd() {
    skips_ = true;
    while (PlayOneAction() >= 0) continue;
    if (!focusReleased_) SetFocusMode(false, {});
    fight_.get_Stage()->get_Light().ShowOnly(get_States(), {});
    for (const State& state : get_States()) {
        state->shownLife = state->life;
        state->unit->RefreshBlood(state->life, state->maximumLife);
        state->unit->get_Move().Stop();
        if (state->life < 1) ShowFall(*state);
    }
    if (FightStage::IsDecided(get_States())) cheer();
}

// The view

void QVBattleScene::SetFocusMode(bool on, const Unit& unit) {
    constexpr int kFar = 4;
    constexpr float kNearZoom = 1.4f, kFarZoom = 1.1f;
    pane::Node* layer = get_Layer(MapLayer_Characters)->get_Node();
    const ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    // Focusing needs a figure to look at, whereas the release works with an empty unit.
    if (!layer || (on && !figure)) return;
    const pane::Size view = get_ViewSize();
    const Vec2 half{view.width / 2, view.height / 2};
    const SetCameraChangeAction::View whole{half, 1};
    if (on) {
        // Fighters with a range of 4 or more get the weaker zoom.
        const bool near = unit->get_Stats()->Get(BattleData_FireRange).value < kFar;
        const auto [least, most] = widthOf(get_States(), *figure);
        // With a view 960 wide and teams over 600, 960 / 600 = 1.6 is cut to 1.4 for a near
        // fighter and to 1.1 for a far one. Teams wider than the view give 1, so the picture never
        // shrinks.
        focusZoom_ = std::clamp(view.width / (most - least), 1.f, near ? kNearZoom : kFarZoom);
        const float seen = half.x / focusZoom_; // on each side of the middle
        Vec2 hit = figure->get_Location() + Vec2{0, figure->GetHitY()};
        // Keeps both ends of the teams in view. For teams from 100 to 700 in a view of 960 at zoom
        // 1.4, seen is about 343 and the middle stays between 357 and 443. If the teams do not
        // fit, most - seen exceeds least + seen; std::min then keeps the bounds in the order that
        // std::clamp requires, and the left end wins.
        hit.x = std::clamp(hit.x, std::min(most - seen, least + seen), least + seen);
        // Lowers the middle if needed, so that the lower edge of the view is not above the feet of
        // those in front.
        hit.y = std::min(hit.y, footOf(get_States(), *figure) + half.y / focusZoom_);
        layer->run(SetCameraChangeAction::create(kFocusTime, this, whole, {hit, focusZoom_}));
    } else {
        // Callers test this flag so that a pause releases the view once; update also stops handing
        // the caster to the stage from then on.
        focusReleased_ = true;
        const Vec2 middle = (get_Offset() + half * focusZoom_) * (1 / focusZoom_);
        layer->run(SetCameraChangeAction::create(kFocusTime, this, {middle, focusZoom_}, whole));
    }
}

void QVBattleScene::FollowFighter(Vec2 step) {
    // The step is given in map units and the offset grows with the zoom: at 1.4, a step of 10
    // moves the offset by 14.
    SetOffsetNotCross(get_Offset() + step * focusZoom_, focusZoom_);
}

// The action bar

int QVBattleScene::GetActionBarX(int value, const pane::Node* bar) {
    // Waiting takes the first two thirds of the bar and the command phase the last third. On a bar
    // 300 wide, half of kReadyAction lies at 100, kReadyAction itself at 200, and kCastAction or
    // more at 300.
    constexpr int kCommand = kCastAction - kReadyAction;
    if (!bar) return 0;
    const int width = int(bar->contentSize().width), waiting = 2 * width / 3, command = width / 3;
    if (value <= kReadyAction) return int(float(value) / kReadyAction * float(waiting));
    const int beyond = std::min(value - kReadyAction, kCommand);
    return int(float(waiting) + float(command) * float(beyond) / kCommand);
}

void QVBattleScene::OnPlayActionChanged(const State& state, int value, bool jump) {
    ActionShape* figure = state->unit->GetActionShape();
    // Done before the tests for the icon, because the figure must stop even if its head on the bar
    // is missing or resting.
    if (jump && figure) {
        state->unit->get_Move().Stop();
        figure->set_ActName(ActionShape::kReady, true, false);
    }
    if (!state->headIcon || state->headRests > 0 || state->hasFallen || state->life < 1) return;
    // While the record is being read, a value of 0 shows the striker instead of moving the head.
    // Once it is finished, 0 is handled like other values.
    if (value == 0 && phase_ == Phase::Reading) return ShowStriker(*state);
    if (MoveHead(*state, value)) getReady(*state);
}

/** Who is about to strike cannot stand still. */
void QVBattleScene::getReady(const QVFormationState& state) {
    constexpr float kForward = 18;
    const ActionShape* figure = state.unit->GetActionShape();
    if (!figure || !figure->get_Sprite() || state.unit->get_Move().get_Moving()) return;
    figure->get_Sprite()->run(
        Excursion::hop(state.unit, figure->get_Flip() ? -kForward : kForward));
}

// Actions of fighters

void QVBattleScene::OnPlayMove(const Unit& unit, int x, int y, bool) {
    const ActionShape* figure = unit->GetActionShape();
    if (figure && !unit->get_Move().get_Moving()) // the first step of a run
        ShapeFunction::AddDelayRemoveShape(get_EffectNode(), FightConfig("fightscene/DustEffect"),
                                           figure->get_Location(), 0, figure->get_Scale(),
                                           figure->get_Flip());
    // Has to follow the test above, which must still see whether the unit was at rest before this
    // move.
    unit->MoveTo_Fight(x, y, false);
}

void QVBattleScene::OnPlayFinished() {
    // The test keeps a repeated report from taking ResultShown back to Finished, which would show
    // the result again.
    if (phase_ == Phase::Reading) phase_ = Phase::Finished;
}

void QVBattleScene::OnPlayAngerChanged(const State& state, int anger) {
    constexpr int kMost = 99;
    // Only crossing the limit changes the effect: 99 to 100 adds it, 100 to 120 does nothing, 100
    // to 0 removes it. The old value must be read before set_Anger.
    const bool was = state->unit->get_Anger() > kMost, is = anger > kMost;
    if (is && !was)
        state->unit->AddEffect(kAngry, FightConfig("fightscene/AngerEffect"), QVUnit::kAtFoot);
    if (was && !is) state->unit->DelEffect(kAngry);
    state->unit->set_Anger(anger);
    ShowAnger(*state->unit, anger);
}

void QVBattleScene::OnPlayDead(const State&, int livesA, int livesB) {
    lives_ = {livesA, livesB};
}

/** The record is ahead of the blows: a fighter counts until he is seen to fall. */
void QVBattleScene::showLives() {
    FightLayer* display = fight_.get_FightLayer();
    if (!display) return;
    std::array<int, 2> lives = lives_;
    for (const State& state : get_States()) {
        int& count = lives[size_t(state->side & 1)];
        // With recorded lives of 2 and 3 and one fighter of the first side at life 0 but shownLife
        // 40, the display still shows 3 and 3. The -1 of monsters is not a count and is left as it
        // is.
        if (count >= 0 && state->life < 1 && state->shownLife > 0) ++count;
    }
    // The display is called only after a change. While there is no display, shownLives_ is not
    // updated, so the numbers are sent once it exists.
    if (lives == shownLives_) return;
    shownLives_ = lives;
    constexpr int kHidden = -1; // a team of which nobody stands has no pace
    for (const int side : {0, 1}) {
        const int count = lives[size_t(side)];
        display->SetLivesAdd(side, count == 0 ? kHidden : count);
    }
}

QVBattleScene::State QVBattleScene::FindLeader() const {
    for (const State& state : get_States())
        if (state->side != homeSide_ && IsLeader(*state->unit)) return state;
    return nullptr;
}

/** Towards the opponents. The run home may have ended with a small step in the other direction, so
 *  that turning around would show them the back. */
void QVBattleScene::OnPlayTurnBack(const Unit& unit) {
    // The hook passes only the unit, so its side has to be looked up in the states.
    const auto& states = get_States();
    const auto state = std::ranges::find(states, unit, [](const State& one) { return one->unit; });
    ActionShape* figure = unit->GetActionShape();
    if (figure && state != states.end()) figure->SetFlip((*state)->side != homeSide_);
}

void QVBattleScene::OnplayInCmd(const State& state) {
    // Only a fighter preparing a skill gets the effect. It goes away when he strikes, in Attack,
    // or when OnWait reports that he waits again.
    if (!state->skill) return;
    const ImageShape* effect =
        state->unit->AddEffect(kCasting, FightConfig("fightscene/SingEffect"), QVUnit::kAtFoot);
    if (effect && effect->get_Sprite())
        effect->get_Sprite()->setColor(SkillLook(state->skill->AttackEffect).light());
}

void QVBattleScene::OnWait(const State& state) {
    state->unit->DelEffect(kCasting);
}

void QVBattleScene::OnPlayBufferChanged(const State& state, int buffer, bool add) {
    SetBuffer(state->unit, buffer, add);
}

/** Some states are effects on the figure, others icons above it. */
void QVBattleScene::SetBuffer(const Unit& unit, int buffer, bool add) {
    if (!unit) return;
    // The low seven bits are the kind, the eighth is the flag for helpful states. The name is made
    // from the whole number, so kind 5 is "buffer5" and with the flag "buffer133"; removal must
    // therefore pass the same number as adding did.
    const int kind = buffer & 0x7F;
    if (kind == BattleData_Speed || (kind >= BattleData_Break && kind <= BattleData_FireRange)) {
        XString name;
        name.Format("buffer%d", buffer); // a quick and a slow one may be there together
        if (!add) return unit->DelEffect(name);
        const ImageShape* effect = unit->AddEffect(name, FightConfig("Buffer/b%d", kind),
                                                   atoi(FightConfig("Buffer/b%dType", kind)));
        constexpr int kGood = 0x80; // flag of states that help
        constexpr pane::Rgb kSlower{255, 96, 96};
        if (kind == BattleData_Speed && !(buffer & kGood) && effect && effect->get_Sprite())
            effect->get_Sprite()->setColor(kSlower);
    } else if (add) {
        unit->AddBuffer(buffer);
    } else {
        unit->DelBuffer(buffer);
    }
}

// Attacks

void QVBattleScene::OnPlayAttack(AttackInfo& attack) {
    if (attack.attacker && !skips_) {
        if (attack.skill) {
            if (flight_.attacker)
                PYX::Log("%s", TR("QVBattleScene::OnPlayAttack 严重错误 m_SkillAttack已经有值了,"
                                  "正在连续放2个skill"));
            // A copy, because attack is cleared at the end of this method while the blow still has
            // to wait for updateFlight.
            flight_ = attack;
            SetPause(attack.skill->Duration + kAfterSkill);
            SetFocusMode(true, attack.attacker);
            caster_ = attack.attacker;
            FadeNumbers(get_EffectNode());
            announce(*attack.attackerState, *attack.skill);
            Limelight& light = fight_.get_Stage()->get_Light();
            light.ShowOnly(get_States(), PartiesOf(flight_));
            light.ShowExchange(flight_.attacker, flight_.target);
        } else {
            Attack(attack);
        }
    }
    ClearAttackInfo(attack);
}

/** The caster's picture comes from its own side, and the ground grows dark. */
void QVBattleScene::announce(const QVFormationState& caster, const SkillAttribute& skill) {
    constexpr float kRumble = 0.8f, kStep = 0.6f; // strength; seconds of a step forward
    constexpr float kPicture = 0.4f;              // seconds; then he is seen, for his blow
    const QVBattleUnit& unit = *caster.unit;
    const ActionShape* figure = unit.GetActionShape();
    if (!figure) return;
    const SkillLook look(skill.AttackEffect);
    look.prepare();
    // The step forward is estimated here, since pauseLength_ grows by its real time only when
    // updateFlight starts it.
    look.illuminate(*figure, pauseLength_ + (flight_.moveX >= 0 ? kStep : 0));
    if (IsLeader(unit)) fight_.get_Stage()->Shake(kRumble);
    if (FightLayer* display = fight_.get_FightLayer())
        display->Announce(unit, skill.Name, look.light(), caster.side != homeSide_, kPicture);
}

void QVBattleScene::Attack(AttackInfo& landing) {
    // Emptying the source first ensures that a blow is struck once: updatePause and updateFlight
    // both take a set flight_.attacker as a blow still to come. Callers must pass an attack that
    // has an attacker.
    const AttackInfo attack = std::exchange(landing, {});
    if (attack.target) fight_.get_Stage()->get_Light().ShowExchange(attack.attacker, attack.target);
    attack.attacker->DelEffect(kCasting);
    ActionShape* attacker = attack.attacker->GetActionShape();
    if (!attacker || !attacker->get_Sprite()) return;
    strike(attack, *attacker);
    // The time from the start of the movement to the contact, in ms. Numbers, hits and effects are
    // all timed from it, so that they meet the animation.
    const int delay = attack.skill ? attack.skill->StartAttackTime
                                   : attack.attacker->get_BattleAttribute()->AtkStartTime;
    const float seconds = float(delay) / 1000;
    if (!attack.skill && attack.target) ReachOut(attack, blows_, seconds);
    ++blows_;
    if (decidesFight()) holdBreath(seconds);
    constexpr float kBefore = 0.13f; // nobody reads an old number beside the new blow
    // A blow that lands after 0.5 s has the old numbers fade from 0.37 s on.
    runAfter(fight_, seconds - kBefore,
             InvokeAction::create([this] { FadeNumbers(get_EffectNode()); }));
    Land(attack, seconds);
    if (attack.skill) castEffects(attack, *attacker, seconds);
}

/** The record is ahead of the blows: it has counted the one that begins now. */
bool QVBattleScene::decidesFight() const {
    bool stands[2] = {};
    for (const State& state : get_States()) stands[state->side & 1] |= state->life > 0;
    return !stands[0] || !stands[1];
}

/** On the second half of its way, the last blow is seen in slow motion, and a heart is heard. */
void QVBattleScene::holdBreath(float untilBlow) {
    constexpr float kOver = 0.02f; // seconds; the blow has a slow motion of its own
    // For a blow after 0.6 s, the heart is heard at 0.3 s and the slow motion lasts 0.28 s.
    const float breath = untilBlow / 2;
    runAfter(fight_, breath, InvokeAction::create([this, breath] {
                 GameSound::shared()->PlaySound(FightConfig("fightscene/HeartSound"), false);
                 if (FightLayer* display = fight_.get_FightLayer())
                     display->SlowDown(breath - kOver);
             }));
}

void QVBattleScene::strike(const AttackInfo& attack, ActionShape& attacker) {
    const ActionShape* target = attack.target ? attack.target->GetActionShape() : nullptr;
    // A fighter who is his own target has no direction to turn to and keeps the one he has.
    if (target && target != &attacker)
        attacker.SetFlip(attacker.get_Location().x > target->get_Location().x);
    attack.attacker->get_Move().Stop();
    attacker.set_ActName(attack.skill ? attack.skill->Action : XString(ActionShape::kStrike), false,
                         false,
                         attack.skill ? attack.skill->Duration
                                      : attack.attacker->get_BattleAttribute()->AtkDuration);
}

void QVBattleScene::castEffects(const AttackInfo& attack, ActionShape& attacker, float delay) {
    const SkillAttribute& skill = *attack.skill;
    // These actions run after this method has returned and the attack is gone, so they hold their
    // own copies of the look and the sound.
    runAfter(fight_, delay, InvokeAction::create([this, look = SkillLook(skill.AttackEffect)] {
                 look.putOutLamp(*this);
                 if (look.roll() != 0) fight_.get_Stage()->Roll(look.roll());
             }));
    if (!skill.CastSound.IsEmpty())
        runAfter(fight_, float(skill.StartCastSoundT) / 1000,
                 InvokeAction::create(
                     [sound = skill.CastSound] { GameSound::shared()->PlaySound(sound, false); }));
    if (pane::Node* effects = get_EffectNode())
        runAfter(*effects, float(skill.StartCastEffect) / 1000,
                 CreateEffectAction::create(attack.attacker, skill.CastSpellEffect,
                                            skill.CastSpellEffectPos == 0,
                                            SkillLook(skill.AttackEffect).light()));
    // The action value is copied when the blow starts, because the record may change the field
    // before the delay is over. The head on the bar thus moves with the blow and to the value that
    // belongs to it.
    if (attack.attackerState)
        runAfter(*attacker.get_Sprite(), delay,
                 InvokeAction::create(
                     [this, state = attack.attackerState, action = attack.attackerState->action] {
                         OnPlayActionChanged(state, action, false);
                     }));
}

} // namespace Hollowmere
