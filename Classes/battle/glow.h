#pragma once

#include "Classes/battle/battle_player.h"
#include "engine/motion.h"

namespace Hollowmere {

/** Lets a sprite be the outline of a fighter in light, which grows while it moves with him. */
class Glow : public pane::Span {
public:
    static constexpr float kSeconds = 0.4f;

    static Glow* create(const std::shared_ptr<QVBattleUnit>& unit) {
        return pane::pooled<Glow>(unit);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit);
    void update(float progress) override;

private:
    std::weak_ptr<QVBattleUnit> unit_;
};

/** Those who gather strength for a skill glow in its light. Call it in each frame. */
void ShowGlow(const std::vector<QVBattlePlayer::State>& fighters, float seconds);

} // namespace Hollowmere
