#pragma once

#include "Classes/battle/battle_player.h"
#include "engine/motion.h"

namespace Hollowmere {

/** A blow lands on the node's unit, or healing does: the number, the effects, the sound, and the
 *  end of who has no life left. Nothing happens once the fight has been left. */
class DamageAction : public pane::Instant {
public:
    struct Blow {
        QVBattlePlayer::State state; // of who takes it
        int amount = 0;              // negative heals
        bool critical = false;
        std::weak_ptr<QVBattleUnit> attacker;
        XString effect; // empty: one of the usual ones
        bool atFeet = true;
        int deferredAction = -1; // where the head icon goes now; -1 leaves it
        XString sound;           // empty: the usual one
    };
    static DamageAction* create(Blow blow) { return pane::pooled<DamageAction>(std::move(blow)); }
    bool init(Blow blow);
    void update(float) override;

private:
    void hurt(ActionShape& figure);
    void showNumber(const ActionShape& figure) const;
    void showCritical() const;
    void pushHeadIcon() const;

    Blow blow_;
};

/** Plays the effect that the configuration has for that key where the unit can be hit. */
class BlockAction : public pane::Instant {
public:
    static BlockAction* create(const std::shared_ptr<QVBattleUnit>& unit, bool mirrored,
                               const char* key) {
        return pane::pooled<BlockAction>(unit, mirrored, key);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit, bool mirrored, const char* key);
    void update(float) override;

private:
    std::weak_ptr<QVBattleUnit> unit_;
    bool mirrored_ = false;
    XString key_;
};

/** Plays an effect beside a figure as soon as its turn has come and its picture is there. */
class CreateEffectAction : public pane::Instant {
public:
    static CreateEffectAction* create(const std::shared_ptr<QVBattleUnit>& unit,
                                      const XString& file, bool atFeet) {
        return pane::pooled<CreateEffectAction>(unit, file, atFeet);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit, const XString& file, bool atFeet);
    void update(float) override;

private:
    void onLoaded(pane::Texture*);
    void place();

    std::weak_ptr<QVBattleUnit> unit_;
    XString file_;
    bool atFeet_ = false;
    bool loaded_ = false, started_ = false;
};

/** How wide heads are on the action bar, in points. */
constexpr float kHeadIconWidth = 40;
float HeadIconScale(const pane::Sprite& icon);

/** Somebody has no life left. Shown once. */
void ShowFall(QVFormationState& state);

/** What those do who have won; not every figure knows how. */
constexpr char kCheer[] = "欢呼";

} // namespace Hollowmere
