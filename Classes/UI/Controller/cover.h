#pragma once

namespace pane {
class Node;
}

namespace Hollowmere {

/** Whether a picture directly in the dialog fills the screen and is opaque, so that nodes below the
 *  dialog need not be drawn. */
bool coversScreen(const pane::Node& dialog);

/** Whether the node is in that screen, and neither it nor what contains it is hidden. Null is not
 *  shown. */
bool isShownIn(const pane::Node& screen, const pane::Node* node);

/** Tag of the shade below a window, in the main screen. */
constexpr int kShade = 0x91480;

/** Tag of the motion with which that shade, or a question, comes. */
constexpr int kComes = 0x91484;

/** Tag of the name of a page: the template `signboard`. */
constexpr int kSignboard = 0x91481;

} // namespace Hollowmere
