#pragma once

#include "framework/delegate.h"

namespace Hollowmere {

/** Calls on the engine's thread after a time, whatever screen is running then. */
void callLater(float seconds, PYX::Delegate<void()> call);

} // namespace Hollowmere
