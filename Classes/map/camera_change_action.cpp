/*
 * Blends focus and zoom linearly between two views and applies both to the scene at each update:
 * halfway from zoom 1 to zoom 2 it is 1.5.
 */
#include "Classes/map/camera_change_action.h"

namespace Hollowmere {

bool SetCameraChangeAction::init(float seconds, Scene* scene, View from, View to) {
    scene_ = REF<Scene>::share(scene);
    from_ = from;
    to_ = to;
    return Span::init(seconds);
}

void SetCameraChangeAction::update(float progress) {
    const float zoom = from_.zoom + (to_.zoom - from_.zoom) * progress;
    const pane::Vec2 focus = from_.focus + (to_.focus - from_.focus) * progress;
    const pane::Size view = scene_->get_ViewSize();
    // A layer that isn't attached yet has no node and is passed over.
    for (int layer = 0; layer < MapLayer_Count; ++layer)
        if (pane::Node* node = scene_->get_Layer(layer)->get_Node()) node->setScale(zoom);
    scene_->SetOffsetNotCross((focus - pane::Vec2{view.width, view.height} * 0.5f) * zoom, zoom);
}

} // namespace Hollowmere
