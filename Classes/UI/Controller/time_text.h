#pragma once

#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** How a stretch of time is told. Seconds are left out of the words where they don't matter. */
enum TimeFormat : int32_t {
    TimeFormat_Clock = 0,     // 01:02:03
    TimeFormat_Words = 1,     // in hours
    TimeFormat_LongWords = 2, // in days
    TimeFormat_Seconds = 3,
};

/** For a wait that may be long: from a day on it is told in days. */
inline TimeFormat WaitFormat(int64_t seconds) {
    return seconds >= 24 * 3600 ? TimeFormat_LongWords : TimeFormat_Clock;
}

/** Empty for a format that does not exist. */
pyx_singlebyte::XString TimeText(int64_t seconds, TimeFormat format);

} // namespace Hollowmere
