#pragma once

#include "engine/node.h"

namespace Hollowmere {

/** Of a part that a layout may leave out. */
inline void SetShown(pane::Node* part, bool shown) {
    if (part) part->setVisible(shown);
}

} // namespace Hollowmere
