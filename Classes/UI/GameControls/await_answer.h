#pragma once

#include "engine/node.h"

namespace Hollowmere {

// A dialog that can't go on before the server has answered waits with these. An answer that was
// lost doesn't hold the player for ever.

/** Calls `giveUp` when nothing comes for some seconds, which begin anew with each call. The dialog
 *  waits until somebody says that the answer came: `giveUp` does, too. */
void awaitAnswer(pane::Node& dialog, pane::Link<> giveUp = {}, float patience = 10);
bool awaitsAnswer(const pane::Node& dialog);
void answerCame(pane::Node& dialog);

} // namespace Hollowmere
