#pragma once

#include <algorithm>
#include <cstdint>

namespace Hollowmere {

/** Experience that accumulates for a limited number of minutes. Returns 0 when the start lies in
 *  the future, because the clocks may differ. */
constexpr int32_t IdleExperience(int64_t start, int64_t now, int64_t perMinute,
                                 int64_t mostMinutes) {
    const int64_t minutes = now > start ? (now - start) / 60 : 0;
    return int32_t(perMinute * std::min(minutes, mostMinutes));
}

} // namespace Hollowmere
