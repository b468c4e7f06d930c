/*
 * Leaves fading copies of quick fighters behind them. Each call measures how far a fighter's
 * sprite has moved since the last one; the last position and the time since the last image are
 * kept in the fighter's state, and the caller passes the seconds between calls.
 */
#include "Classes/battle/afterimages.h"

#include "Classes/map/action_shape.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <utility>

namespace Hollowmere {

void TakePose(pane::Sprite& image, const pane::Sprite& figure) {
    image.setTexture(figure.texture());
    image.setTextureRect(figure.textureRect());
    image.setAnchor(figure.anchor());
    image.setScaleX(figure.scaleX());
    image.setScaleY(figure.scaleY());
    image.setPosition(figure.position());
}

pane::Sprite* LeaveAfterimage(const pane::Sprite& figure, pane::Rgba color, float seconds) {
    auto* image = pane::Sprite::create();
    TakePose(*image, figure);
    image->setColor({color.r, color.g, color.b});
    image->setOpacity(color.a);
    // The same parent keeps the copied position valid, and z - 1 puts the image behind the figure.
    figure.parent()->addChild(image, figure.z() - 1);
    // The image removes itself after fading, so the returned pointer must not be relied on beyond
    // that time.
    image->run(pane::Sequence::create({pane::fadeTo(seconds, 0), pane::removeSelf()}));
    return image;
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
        // 20 points in 1/60 second make 1200 points a second, which can leave an image; 60 make
        // 3600, which counts as a jump.
        const float speed = (state->seenAt - before).length() / seconds;
        state->sinceImage += seconds;
        if (state->hasFallen || speed < kQuick || speed > kJump || state->sinceImage < kInterval)
            continue;
        // Reset only when an image is left, so time gathered while slow lets a dash leave its
        // first image at once.
        state->sinceImage = 0;
        LeaveAfterimage(*sprite, state->side == 0 ? kOwn : kFoe, kShown);
    }
}

} // namespace Hollowmere
