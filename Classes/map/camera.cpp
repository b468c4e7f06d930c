/*
 * Puts the camera's point at half the view's size, or at (0, 0) without a scene.
 */
#include "Classes/map/camera.h"

#include "Classes/map/scene.h"

namespace Hollowmere {

void Camera::ResetToCenter() {
    const auto [width, height] = scene_ ? scene_->get_ViewSize() : pane::Size{};
    point_ = {width / 2, height / 2};
}

} // namespace Hollowmere
