#pragma once

namespace pane {
class Node;
}

namespace Hollowmere {

/** Shows or hides the frame around a selected node, larger than the node by the margin on each
 *  side. The frame is created on first use, as a child with that tag. */
void setChooseFrame(pane::Node& node, bool shown, int tag, int z = 0, float margin = 0);

} // namespace Hollowmere
