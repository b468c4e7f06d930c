#pragma once

#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** Formats for durations. The formats with words leave out seconds where they are not important. */
enum TimeFormat : int32_t {
    TimeFormat_Clock = 0,     // 01:02:03
    TimeFormat_Words = 1,     // largest unit: hours
    TimeFormat_LongWords = 2, // largest unit: days
    TimeFormat_Seconds = 3,
};

/** The format for a wait that may be long: from one day on, it shows days. */
inline TimeFormat WaitFormat(int64_t seconds) {
    return seconds >= 24 * 3600 ? TimeFormat_LongWords : TimeFormat_Clock;
}

/** Returns an empty text for an invalid format. */
pyx_singlebyte::XString TimeText(int64_t seconds, TimeFormat format);

} // namespace Hollowmere
