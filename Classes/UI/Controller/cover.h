#pragma once

namespace pane {
class Node;
}

namespace Hollowmere {

/** Whether a picture directly in the dialog fills the screen and is opaque, so that nodes below the
 *  dialog need not be drawn. */
bool coversScreen(const pane::Node& dialog);

} // namespace Hollowmere
