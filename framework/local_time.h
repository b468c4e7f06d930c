#pragma once

#include <cstdint>

// Days from midnight to midnight in the local time zone of the device. Times are seconds since
// 1970.

namespace PYX {

/** The number of the local day, counted from 1970. */
int64_t LocalDay(int64_t time);
/** The time at which that minute of the day begins; changes to and from summer time are
 *  considered. */
int64_t LocalTime(int64_t day, int minute = 0);
/** What a local clock shows at that time, as the seconds since 1970 that UTC would have at the same
 *  reading. */
int64_t WallClock(int64_t time);
/** The time at which a local clock shows that. */
int64_t FromWallClock(int64_t reading);
/** 1 is Monday, 7 is Sunday. */
constexpr int Weekday(int64_t day) {
    return int((day % 7 + 10) % 7) + 1; // 1 January 1970 was a Thursday
}

} // namespace PYX
