#include "host/keys.h"

#include "engine/notices.h"
#include "engine/text_entry.h"

namespace host {

void pressEnter() {
    if (!pane::Keyboard::client()) return;
    pane::Keyboard::enter();
    pane::post(kEnterPressed, nullptr);
}

void pressTab() {
    if (pane::Keyboard::client()) pane::post(kTabPressed, nullptr);
}

} // namespace host
