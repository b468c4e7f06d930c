#pragma once

#include <algorithm>
#include <cstdint>

namespace Hollowmere {

/** Experience that gathers by itself, for some minutes at most. A start that lies ahead, because
 *  clocks differ, has gathered nothing. */
constexpr int32_t IdleExperience(int64_t start, int64_t now, int64_t perMinute,
                                 int64_t mostMinutes) {
    const int64_t minutes = now > start ? (now - start) / 60 : 0;
    return int32_t(perMinute * std::min(minutes, mostMinutes));
}

} // namespace Hollowmere
