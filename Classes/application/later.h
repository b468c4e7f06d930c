#pragma once

#include "framework/delegate.h"

namespace Hollowmere {

/** Calls a function on the engine's thread after a time; scene changes do not cancel it. */
void callLater(float seconds, PYX::Delegate<void()> call);

} // namespace Hollowmere
