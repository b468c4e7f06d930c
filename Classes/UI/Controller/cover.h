#pragma once

namespace pane {
class Node;
}

namespace Hollowmere {

/** Whether a picture directly in the dialog fills the screen and is opaque, so that nodes below the
 *  dialog need not be drawn. */
bool coversScreen(const pane::Node& dialog);

/** Tag of the shade below a window, in the main screen. */
constexpr int kShade = 0x91480;

} // namespace Hollowmere
