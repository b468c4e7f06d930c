#pragma once

#include "Classes/map/scene.h"
#include "engine/motion.h"

namespace Hollowmere {

/** Moves the view over a map and changes its zoom. */
class SetCameraChangeAction : public pane::Span {
public:
    struct View {
        pane::Vec2 focus; // the point that comes to the middle
        float zoom;
    };
    static SetCameraChangeAction* create(float seconds, Scene* scene, View from, View to) {
        return pane::pooled<SetCameraChangeAction>(seconds, scene, from, to);
    }
    bool init(float seconds, Scene* scene, View from, View to);
    void update(float progress) override;

private:
    REF<Scene> scene_;
    View from_{}, to_{};
};

} // namespace Hollowmere
