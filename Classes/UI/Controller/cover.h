#pragma once

namespace pane {
class Node;
}

namespace Hollowmere {

/** Whether a picture right in the dialog fills the screen and lets nothing through, so that what
 *  lies below the dialog need not be drawn. */
bool coversScreen(const pane::Node& dialog);

} // namespace Hollowmere
