#pragma once

#include "engine/node.h"

namespace Hollowmere {

/** Of a part that a layout may leave out. */
inline void SetShown(pane::Node* part, bool shown) {
    if (part) part->setVisible(shown);
}

/** Whether it has that point of the screen. */
inline bool Covers(const pane::Node* part, pane::Vec2 point) {
    return part && pane::Rect({}, part->contentSize()).contains(part->toLocal(point));
}

} // namespace Hollowmere
