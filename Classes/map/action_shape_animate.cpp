/*
 * Passes the frames of an action's animation on to its figure, and times the running action so
 * that the steps match the speed of movement.
 */
#include "Classes/map/action_shape_animate.h"

#include "Classes/map/action_shape.h"
#include "Classes/unit/unit_move.h"

namespace Hollowmere {

ActionShapeAnimate* ActionShapeAnimate::create(ActionShape* shape,
                                               const pyx_singlebyte::XmlNode& root,
                                               pane::Texture* texture) {
    auto* animation = new ActionShapeAnimate(shape);
    // Comes before the initialisation, so that an animation that fails it is still freed.
    animation->autorelease();
    return animation->InitFromXml(root, texture, -1) ? animation : nullptr;
}

bool ActionShapeAnimate::InitFromXml(const pyx_singlebyte::XmlNode& root, pane::Texture* texture,
                                     int milliseconds) {
    if (!TpxmlAnimate::InitFromXml(root, texture, milliseconds)) return false;
    // A step length of 90 at a speed of 300 gives 600 ms. A result of 0 leaves the duration
    // unchanged.
    const int cycle = 2000 * stepLength() / UnitMove::sn_Speed; // duration of two steps
    if (shape_->get_ActName() == ActionShape::kRun && cycle > 0) setMilliseconds(cycle);
    return true;
}

void ActionShapeAnimate::show(const Frame& frame) {
    TpxmlAnimate::show(frame);
    shape_->OnFrame(frame);
}

} // namespace Hollowmere
