/*
 * Advances a dialog's opening and draws it scaled about the middle of its parent, restoring the
 * transform and opacity afterwards.
 */
#include "Classes/UI/Controller/entrance.h"

#include "engine/canvas.h"
#include "engine/motion_ease.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

void Entrance::goOn(float seconds) {
    constexpr float kLongestFrame = 1 / 30.f; // the first one may wait for its pictures
    // A slow frame counts as 1/30 second, about 0.21 of the way, so the opening takes at least
    // five frames.
    progress_ = std::min(progress_ + std::min(seconds, kLongestFrame) / kTime, 1.f);
}

void Entrance::draw(pane::Size parent, const std::function<void()>& visit) const {
    const float size = std::lerp(size_, 1.f, pane::ease::sineOut(progress_, 0));
    const pane::Vec2 corner{parent.width * (1 - size) / 2, parent.height * (1 - size) / 2};
    const pane::Affine outer = pane::drawTransform();
    pane::setDrawTransform(outer * pane::Affine{size, 0, 0, size, corner.x, corner.y});
    const float opacity = pane::Canvas::shared().setOpacity(std::lerp(opacity_, 1.f, progress_));
    visit();
    pane::Canvas::shared().setOpacity(opacity);
    pane::setDrawTransform(outer);
}

} // namespace Hollowmere
