#pragma once

namespace host {

// Keys that a phone does not have. During text input they are sent as notices.
inline constexpr const char* kEnterPressed = "enter_pressed";
inline constexpr const char* kTabPressed = "tab_pressed";

/** Ends the text input first. Without one, it closes a message, but never answers a question: that
 *  could cost money. */
void pressEnter();
void pressTab();

} // namespace host
