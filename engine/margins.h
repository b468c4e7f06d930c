#pragma once

namespace pane {

class Node;

/** What is drawn on the bars around the design, above every screen. Null: the bars are black. */
void setMargins(Node* margins);
/** Called at the end of each frame. */
void drawMargins();

} // namespace pane
