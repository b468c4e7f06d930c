#include "Classes/battle/afterimages.h"

#include "Classes/battle/skill_look.h"
#include "Classes/map/action_shape.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <utility>

namespace Hollowmere {

pane::Sprite* LeaveAfterimage(const pane::Sprite& figure, pane::Rgba color, float seconds) {
    auto* image = pane::Sprite::create(figure.texture(), figure.textureRect());
    if (!image) return nullptr;
    image->setAnchor(figure.anchor());
    image->setScaleX(figure.scaleX());
    image->setScaleY(figure.scaleY());
    image->setPosition(figure.position());
    image->setColor({color.r, color.g, color.b});
    image->setOpacity(color.a);
    figure.parent()->addChild(image, figure.z() - 1);
    image->run(pane::Sequence::create({pane::fadeTo(seconds, 0), pane::removeSelf()}));
    return image;
}

static void glow(QVFormationState& fighter, const pane::Sprite& figure) {
    constexpr float kInterval = 0.16f, kShown = 0.4f, kGrown = 1.25f;
    constexpr uint8_t kBright = 230;
    if (fighter.sinceImage < kInterval) return;
    fighter.sinceImage = 0;
    const pane::Rgb light = SkillLook(fighter.skill->AttackEffect).light();
    pane::Sprite* image = LeaveAfterimage(figure, {light.r, light.g, light.b, kBright}, kShown);
    if (!image) return;
    image->setProgram(pane::programByName("ShaderPositionTextureA8Color"));
    image->setBlend(pane::kAdditive);
    image->run(pane::scaleTo(kShown, kGrown * figure.scaleX(), kGrown * figure.scaleY()));
}

void LeaveAfterimages(const std::vector<QVBattlePlayer::State>& fighters, float seconds) {
    constexpr float kQuick = 620, kJump = 3000; // points a second; faster ones change their place
    constexpr float kInterval = 0.045f, kShown = 0.24f;
    constexpr pane::Rgba kOwn{150, 210, 255, 84}, kFoe{255, 170, 140, 84};
    if (seconds <= 0) return;
    for (const auto& state : fighters) {
        const ActionShape* figure = state->unit->GetActionShape();
        const pane::Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
        if (!sprite || !sprite->texture() || !sprite->parent()) continue;
        const pane::Vec2 before = std::exchange(state->seenAt, sprite->position());
        const float speed = (state->seenAt - before).length() / seconds;
        state->sinceImage += seconds;
        if (state->mode == QVFormationState::kCommanding && state->skill) glow(*state, *sprite);
        if (state->hasFallen || speed < kQuick || speed > kJump || state->sinceImage < kInterval)
            continue;
        state->sinceImage = 0;
        LeaveAfterimage(*sprite, state->side == 0 ? kOwn : kFoe, kShown);
    }
}

} // namespace Hollowmere
