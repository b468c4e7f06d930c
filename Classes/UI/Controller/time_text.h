#pragma once

#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** How a stretch of time is told. Seconds are left out of the words where they don't matter. */
enum TimeFormat : int32_t {
    kTimeClock = 0,     // 01:02:03
    kTimeWords = 1,     // in hours
    kTimeLongWords = 2, // in days
    kTimeSeconds = 3,
};

/** Empty for a format that does not exist. */
pyx_singlebyte::XString TimeText(int64_t seconds, TimeFormat format);

} // namespace Hollowmere
