#pragma once

#include "Classes/battle/Forward.h"
#include "Classes/battle/battle_player.h"
#include "Classes/map/scene_with_role.h"

namespace Hollowmere {

/** Shows a battle on its map.
 *
 * The record is read a step in each tenth of a second. While somebody casts a skill it rests: the
 * view goes to him, he may step forward, his blow lands, and the view goes back. Everybody else
 * fights on meanwhile what was begun. */
class QVBattleScene : public SceneWithRole, public QVBattlePlayer {
public:
    /** The owner outlives it. */
    explicit QVBattleScene(FightScene& fight) : SceneWithRole(false), fight_(fight) {}

    void update(float seconds) override;
    void DetachScene() override;
    /** Shows at once how the battle ends. */
    void SkipToEnd();

    /** Where that action value is on a bar: two thirds are for waiting, the last one for commands.
     *  0 without a bar. */
    static int GetActionBarX(int value, const pane::Node* bar);

    void FollowFighter(pane::Vec2 step) override;

private:
    enum class Phase { Reading, Finished, ResultShown };

    // What the player tells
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
    void updateFlight();
    void readSteps(float seconds);
    void cheer();
    void SetFocusMode(bool on, const Unit& unit);

    // A blow
    void Attack(AttackInfo& attack);
    void strike(const AttackInfo& attack, ActionShape& attacker);
    void land(const AttackInfo& attack, float delay, bool facesLeft);
    void castEffects(const AttackInfo& attack, ActionShape& attacker, float delay);
    static void SetBuffer(const Unit& unit, int buffer, bool add);

    FightScene& fight_;
    Phase phase_ = Phase::Reading;
    bool skips_ = false;
    bool busy_ = false;     // a skill rests the record
    float accumulated_ = 0; // seconds not yet spent on steps
    float finishedFor_ = 0; // seconds
    float focusZoom_ = 1;
    bool focusReleased_ = true;
    float pauseLength_ = -1; // seconds; negative without a pause
    float pauseElapsed_ = 0;
    float moveTime_ = -1; // of the caster's step forward; negative before it
    AttackInfo flight_;   // a skill's attack that has not landed yet
};

} // namespace Hollowmere
