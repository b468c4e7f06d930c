#pragma once

namespace pane {
class Node;
}

namespace Hollowmere {

/** Shows or hides the frame around what is chosen, larger than the node by the margin on each
 *  side. It is made when it is first shown, as a child of that tag. */
void setChooseFrame(pane::Node& node, bool shown, int tag, int z = 0, float margin = 0);

} // namespace Hollowmere
