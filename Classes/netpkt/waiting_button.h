#pragma once

namespace Hollowmere {

/** Called for each request. If a button has sent it and the server needs longer than a moment, the
 *  button turns pale under a spinner until the answer: so the player sees that his tap counted. */
void showThatButtonWaits();

} // namespace Hollowmere
