/*
 * Passes Enter and Tab to the current text input as notices; without one, Enter closes a message
 * and Tab does nothing.
 */
#include "host/keys.h"

#include "Classes/UI/Dialog/messages/message_layer.h"
#include "engine/notices.h"
#include "engine/text_entry.h"

namespace host {

void pressEnter() {
    if (!pane::Keyboard::client()) return Hollowmere::MessageLayer::closeMessage();
    pane::Keyboard::enter();
    pane::post(kEnterPressed, nullptr);
}

void pressTab() {
    if (pane::Keyboard::client()) pane::post(kTabPressed, nullptr);
}

} // namespace host
