#include "Classes/netpkt/server_time.h"

#include "engine/clock.h"

#include <algorithm>

namespace Hollowmere {

static int64_t serverIsAhead = 0; // milliseconds between the device's clock and that of the server

/** The server has read its clock between the ping and the answer, and tells whole seconds. Within
 *  these limits the known difference stays, so that the time doesn't waver. */
void CompareClocks(uint64_t serverTime, int64_t pinged) {
    constexpr uint64_t kFirst = 1'000'000'000, kLast = 9'999'999'999; // the years 2001 to 2286
    if (serverTime < kFirst || serverTime > kLast) {
        serverIsAhead = 0; // some servers don't tell their time
        return;
    }
    const int64_t told = int64_t(serverTime) * 1000;
    const int64_t least = told - pane::Clock::milliseconds(), most = told + 999 - pinged;
    serverIsAhead = std::max(std::min(serverIsAhead, most), least);
}

int64_t ServerTime() {
    return (pane::Clock::milliseconds() + serverIsAhead) / 1000;
}

} // namespace Hollowmere
