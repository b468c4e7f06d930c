#pragma once

#include "engine/node.h"

namespace Hollowmere {

// A dialog that can't go on before the server has answered waits with these. An answer that was
// lost doesn't hold the player for ever.

/** Calls `giveUp` when nothing comes for ten seconds, which begin anew with each call. */
void awaitAnswer(pane::Node& dialog, pane::Link<> giveUp = {});
bool awaitsAnswer(const pane::Node& dialog);
void answerCame(pane::Node& dialog);

} // namespace Hollowmere
