#pragma once

#include <cstdint>

// Days as the player counts them: from midnight to midnight by the clocks where the game runs.
// Times are seconds since 1970.

namespace PYX {

/** How many such days since 1970. */
int64_t LocalDay(int64_t time);
/** When that minute of the day begins. Where clocks have changed since midnight they are followed.
 */
int64_t LocalTime(int64_t day, int minute = 0);
/** 1 is Monday, 7 is Sunday. */
constexpr int Weekday(int64_t day) {
    return int((day % 7 + 10) % 7) + 1; // the first day was a Thursday
}

} // namespace PYX
