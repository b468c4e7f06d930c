#pragma once

#include "engine/node.h"

namespace Hollowmere {

/** For a part that may be null, because a layout may leave it out. */
inline void SetShown(pane::Node* part, bool shown) {
    if (part) part->setVisible(shown);
}

/** Whether the part contains that point of the screen. */
inline bool Covers(const pane::Node* part, pane::Vec2 point) {
    return part && pane::Rect({}, part->contentSize()).contains(part->toLocal(point));
}

} // namespace Hollowmere
