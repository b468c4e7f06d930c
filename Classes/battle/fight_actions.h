#pragma once

#include "Classes/battle/Forward.h"
#include "Classes/battle/battle_player.h"
#include "engine/motion.h"

namespace Hollowmere {

/** Shows a hit or healing on a unit: the number, the effects, the sound, and the fall of a unit
 *  without life. Does nothing when the fight has been left. */
class DamageAction : public pane::Instant {
public:
    struct Blow {
        QVBattlePlayer::State state; // state of the unit that is hit
        int amount = 0;              // negative: healing
        bool critical = false;
        std::weak_ptr<QVBattleUnit> attacker;
        XString effect; // empty: one of the usual effects
        bool atFeet = true;
        bool oneOfMany = false;  // the skill hits a group
        int deferredAction = -1; // new place of the head icon on the action bar; -1: unchanged
        XString sound;           // empty: the usual sound
    };
    static DamageAction* create(Blow blow) { return pane::pooled<DamageAction>(std::move(blow)); }
    bool init(Blow blow);
    void update(float) override;
    /** The effect of a skill on whom it hits. What falls in it lands after `kFall` seconds, which
     *  is the time for the blow itself. */
    static void ShowSkill(const Blow& blow);
    static constexpr float kFall = 0.2f;

private:
    void hurt(ActionShape& figure);
    void showHit(const ActionShape& figure) const;
    void showFlash(const ActionShape& figure, const QVBattleUnit& striker, int number) const;
    bool comesFromRight(const ActionShape& figure) const;
    float roomToFall(const ActionShape& figure, float distance) const;
    void showForce(const ActionShape& figure, bool wasStanding) const;
    void showMoment(const ActionShape& figure, const FightScene& fight, bool ofLeader) const;
    void showFinish(const ActionShape& figure, FightStage& stage) const;
    void showCritical() const;

    Blow blow_;
};

/** Throws a missile that arrives after `kSeconds`: a flame or a needle, as the fighter has
 *  learnt. */
class ThrowAction : public pane::Instant {
public:
    static constexpr float kSeconds = 0.2f;

    static ThrowAction* create(const std::shared_ptr<QVBattleUnit>& thrower,
                               const std::shared_ptr<QVBattleUnit>& goal) {
        return pane::pooled<ThrowAction>(thrower, goal);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& thrower,
              const std::shared_ptr<QVBattleUnit>& goal);
    void update(float) override;

private:
    std::weak_ptr<QVBattleUnit> thrower_, goal_;
};

/** Plays the configured effect of that key, and its sound, at the point where the unit is hit. The
 *  effect is never mirrored, because it contains a word. */
class BlockAction : public pane::Instant {
public:
    static BlockAction* create(const std::shared_ptr<QVBattleUnit>& unit, const char* key) {
        return pane::pooled<BlockAction>(unit, key);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit, const char* key);
    void update(float) override;

private:
    std::weak_ptr<QVBattleUnit> unit_;
    XString key_;
};

/** Plays an effect beside a figure in a colour, as soon as its picture is loaded. */
class CreateEffectAction : public pane::Instant {
public:
    static CreateEffectAction* create(const std::shared_ptr<QVBattleUnit>& unit,
                                      const XString& file, bool atFeet, pane::Rgb color) {
        return pane::pooled<CreateEffectAction>(unit, file, atFeet, color);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit, const XString& file, bool atFeet,
              pane::Rgb color);
    void update(float) override;

private:
    void onLoaded(pane::Texture*);
    void place();

    std::weak_ptr<QVBattleUnit> unit_;
    XString file_;
    bool atFeet_ = false;
    pane::Rgb color_;
    bool loaded_ = false, started_ = false;
};

/** The leader of a group of monsters: it is larger, and its skills shake the ground. */
bool IsLeader(const QVBattleUnit& unit);

/** Shows that a unit has no life left, once. */
void ShowFall(QVFormationState& state);

/** The action of the winners; not every figure has it. */
constexpr char kCheer[] = "欢呼";

} // namespace Hollowmere
