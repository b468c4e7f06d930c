#include "host/keys.h"

#include "engine/notices.h"
#include "engine/text_entry.h"

namespace host {

void pressEnter() {
    pane::KeyboardClient* client = pane::Keyboard::client();
    if (!client) return;
    const pane::Weak<pane::Object> entry = dynamic_cast<pane::Object*>(client);
    pane::Keyboard::enter();
    pane::post(pane::kEnterPressed, entry);
}

void pressTab() {
    if (pane::Keyboard::client()) pane::post(kTabPressed, nullptr);
}

} // namespace host
