/*
 * Moves a node along an oval for a given time, forward or in reverse, and keeps its drawing order
 * in line with its height.
 */
#include "Classes/UI/Dialog/role_creation/role_rotate_action.h"

#include "engine/node.h"

#include <cmath>

namespace Hollowmere {

namespace {
constexpr float kTurn = 6.28f;
constexpr int kFront = 1048576;
constexpr int kStepsToOrder = 3; // the z order is set in every third step
} // namespace

bool RoleRotateAction::init(float seconds, const __OvalConfig& way) {
    way_ = way;
    span_ = way.end - way.begin;
    // Makes the sign of the span fit the direction by adding or taking a whole turn: forward from
    // 0.75 to 0.1, -0.65 becomes 0.35.
    if (way.reverse && span_ > 0) span_ -= 1;
    if (!way.reverse && span_ < 0) span_ += 1;
    return Span::init(seconds);
}

void RoleRotateAction::start(pane::Node* target) {
    Span::start(target);
    steps_ = 0;
}

void RoleRotateAction::update(float progress) {
    pane::Node* node = target();
    node->setPosition(getPosByArc(way_.horizontalRadius, way_.verticalRadius,
                                  way_.begin + progress * span_, way_.center));
    if (steps_++ % kStepsToOrder != 0 || !node->parent()) return;
    // A lower node gets a higher z order and so is drawn in front.
    node->parent()->reorderChild(node, kFront - int(node->position().y));
    node->parent()->sortChildren();
}

pane::Vec2 RoleRotateAction::getPosByArc(float horizontalRadius, float verticalRadius,
                                         float fraction, pane::Vec2 center) {
    // The fraction 0.75 gives the lowest point, 0.1 a point at the upper left and 0.4 its mirror
    // image on the right.
    const float angle = fraction * kTurn;
    return center +
           pane::Vec2{-horizontalRadius * std::cos(angle), verticalRadius * std::sin(angle)};
}

} // namespace Hollowmere
