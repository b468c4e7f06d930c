#pragma once

#include <cstdint>

namespace Hollowmere {

/** The server's time in seconds since 1970, also on a device whose clock is wrong: compare it with
 *  each moment that the server tells. The answers to pings tell it; before the first one, it is the
 *  device's time. */
int64_t ServerTime();
/** Called with the time in the server's answer to a ping, which is 0 if the server tells none, and
 *  with the device's time in milliseconds when the ping was sent. */
void CompareClocks(uint64_t serverTime, int64_t pinged);

} // namespace Hollowmere
