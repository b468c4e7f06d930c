#pragma once

#include <vector>

namespace pane {
class Node;
}

namespace Hollowmere {

/** What isn't drawn because a window or a question is above it: the names of pages, which its own
 *  name would cut, and other windows, which would look out behind it. `scene` contains the
 *  questions, `display` the dialogs. */
std::vector<pane::Node*> behindWindows(const pane::Node& scene, const pane::Node& display);

} // namespace Hollowmere
