#pragma once

#include <functional>

namespace pane {

class MenuItem;

/** The menu item whose press caused the running call; null when there was none. */
MenuItem* pressedItem();
/** Makes `item` (or null) the pressed item during the call: used for the answer to a question that
 *  the item asked. */
void callFor(MenuItem* item, const std::function<void()>& call);

} // namespace pane
