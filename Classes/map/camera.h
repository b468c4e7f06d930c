#pragma once

#include "Classes/map/Forward.h"
#include "engine/geometry.h"
#include "framework/reference.h"

namespace Hollowmere {

/** The point of a map that the view follows. */
class Camera : public AuxIUnknown<> {
public:
    /** Starts in the middle of the view. */
    explicit Camera(Scene* scene) : scene_(scene) { ResetToCenter(); }
    void ResetToCenter();
    pane::Vec2 get_Point() const { return point_; }
    /** Takes effect at the scene's next UpdateCamera. */
    void set_Point(pane::Vec2 point) { point_ = point; }
    /** Looks at somebody, a little over the head: roofs and the sky are worth more than the ground
     *  before the feet. `middle` is the height of the figure's middle. */
    void LookAt(pane::Vec2 foot, float middle) {
        constexpr float kOver = 48;
        set_Point(foot + pane::Vec2{0, middle + kOver});
    }

private:
    Scene* scene_;
    pane::Vec2 point_;
};

} // namespace Hollowmere
