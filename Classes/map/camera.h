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

private:
    Scene* scene_;
    pane::Vec2 point_;
};

} // namespace Hollowmere
