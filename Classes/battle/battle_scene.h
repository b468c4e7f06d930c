#pragma once

#include "Classes/battle/Forward.h"
#include "Classes/battle/battle_player.h"
#include "Classes/map/scene_with_role.h"

#include <array>

namespace Hollowmere {

/** Shows a battle on its map.
 *
 *  One step of the record is read every tenth of a second. During a skill no steps are read: the
 *  view moves to the caster, who may step forward, the hit lands, and the view moves back.
 *  Meanwhile the other fighters finish what they have begun. */
class QVBattleScene : public SceneWithRole, public QVBattlePlayer {
public:
    /** The fight scene owns this object and outlives it. */
    explicit QVBattleScene(FightScene& fight) : SceneWithRole(false), fight_(fight) {}

    void update(float seconds) override;
    void DetachScene() override;
    /** Skips to the end and shows the result. */
    void SkipToEnd();

    /** Shows that a fighter comes into a state, or leaves it. */
    static void SetBuffer(const Unit& unit, int buffer, bool add);
    /** The position of an action value on a bar: two thirds are for waiting, the last one for
     *  commands. Returns 0 without a bar. */
    static int GetActionBarX(int value, const pane::Node* bar);

    /** The side that starts on the left. */
    void set_HomeSide(int side) { homeSide_ = side; }
    /** Returns null when nobody leads the opponents. */
    State FindLeader() const;
    /** The record waits so long before its first step. */
    void StartLater(float seconds) { accumulated_ = -seconds; }
    int get_HomeSide() const { return homeSide_; }

    void FollowFighter(pane::Vec2 step) override;

private:
    enum class Phase { Reading, Finished, ResultShown };

    // Called by the replay
    bool InitScene() override;
    void OnPlayMove(const Unit& unit, int x, int y, bool animated) override;
    void OnPlayFinished() override;
    void OnPlayActionChanged(const State& state, int value, bool jump) override;
    void OnPlayAngerChanged(const State& state, int anger) override;
    void OnPlayAttack(AttackInfo& attack) override;
    void OnPlayDead(const State& state, int livesA, int livesB) override;
    void OnPlayBufferChanged(const State& state, int buffer, bool add) override;
    void OnPlayTurnBack(const Unit& unit) override;
    void OnplayInCmd(const State& state) override;
    void OnWait(const State& state) override;

    // Time
    void SetPause(int milliseconds);
    void updatePause(float seconds);
    void turnToOpponents();
    void updateFlight();
    void readSteps(float seconds);
    void cheer();
    void shakeUnderLeaders(float seconds);
    void showLives();
    void getReady(const QVFormationState& state);
    void SetFocusMode(bool on, const Unit& unit);

    // Attacks
    void announce(const QVFormationState& caster, const SkillAttribute& skill);
    void Attack(AttackInfo& attack);
    bool decidesFight() const;
    void holdBreath(float untilBlow);
    void strike(const AttackInfo& attack, ActionShape& attacker);
    void castEffects(const AttackInfo& attack, ActionShape& attacker, float delay);

    FightScene& fight_;
    int homeSide_ = -1;
    std::array<int, 2> lives_{-1, -1}, shownLives_{-1, -1}; // of the sides; -1: not shown
    Phase phase_ = Phase::Reading;
    bool skips_ = false;
    bool busy_ = false;     // reading pauses during a skill
    float accumulated_ = 0; // seconds that have not been used for steps yet
    float finishedFor_ = 0; // seconds since the end
    bool cheered_ = false;
    float steppedFor_ = 0; // seconds since the last step of a leader
    float focusZoom_ = 1;
    bool focusReleased_ = true;
    float pauseLength_ = -1; // seconds; negative without a pause
    float pauseElapsed_ = 0;
    std::weak_ptr<QVBattleUnit> caster_; // of the last skill
    float moveTime_ = -1; // duration of the caster's step forward; negative before it
    AttackInfo flight_;   // the attack of a skill before its hit
    int blows_ = 0;       // of all fighters
};

} // namespace Hollowmere
