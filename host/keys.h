#pragma once

namespace host {

// Keys that a phone lacks. While somebody types, the desk's own dialogs hear them as notices.
inline constexpr const char* kEnterPressed = "enter_pressed";
inline constexpr const char* kTabPressed = "tab_pressed";

/** Ends the typing first. */
void pressEnter();
void pressTab();

} // namespace host
