#pragma once

#include "engine/node.h"

namespace Hollowmere {

/** Moves the node's lower left corner to that point of its parent, whatever its scale and anchor
 *  are. */
inline void placeCorner(pane::Node& node, pane::Vec2 corner) {
    const pane::Rect box = node.boundingBox();
    node.setPosition(node.position() + corner - pane::Vec2{box.left(), box.bottom()});
}

} // namespace Hollowmere
