/*
 * Instant steps for the engine's sequences: one switches a figure to another action, the other
 * takes a picture away.
 */
#include "Classes/map/shape_actions.h"

#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"

namespace Hollowmere {

bool SetActionShapeActAction::init(ActionShape* shape, const char* action) {
    shape_ = shape;
    action_ = action;
    return true;
}

void SetActionShapeActAction::update(float) {
    if (shape_) shape_->set_ActName(action_, true, true);
}

RemoveShapeAction::~RemoveShapeAction() = default;

bool RemoveShapeAction::init(const REF<ImageShape>& shape) {
    shape_ = shape;
    return true;
}

void RemoveShapeAction::update(float) {
    if (shape_) shape_->Detach();
    // Gives up what may be the last reference; a second run would do nothing.
    shape_ = {};
}

} // namespace Hollowmere
