#pragma once

#include <functional>

namespace pane {

class MenuItem;

/** The item that the running call goes back to; null when none was pressed. */
MenuItem* pressedItem();
/** What is called now goes back to this item, or to none: the answer to a question that it asked.
 */
void callFor(MenuItem* item, const std::function<void()>& call);

} // namespace pane
