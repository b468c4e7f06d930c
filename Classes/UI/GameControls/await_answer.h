#pragma once

#include "engine/node.h"

namespace Hollowmere {

// For dialogs that need the server's answer before they can continue. A time limit ends the wait
// when the answer was lost.

/** Calls `giveUp` when no answer arrives within some seconds; another call restarts the time. The
 *  dialog waits until `answerCame` is called; `giveUp` must call it, too. */
void awaitAnswer(pane::Node& dialog, pane::Link<> giveUp = {}, float patience = 10);
/** The same for a request that was just sent: `giveUp` is also called as soon as the server has
 *  handled the request without the answer, as after a refusal. */
void awaitAnswerOrRefusal(pane::Node& dialog, pane::Link<> giveUp = {}, float patience = 10);
bool awaitsAnswer(const pane::Node& dialog);
void answerCame(pane::Node& dialog);

} // namespace Hollowmere
