/*
 * Converts between seconds since 1970, local days and local clock readings by letting the C
 * library take the same date fields once as UTC and once as local time.
 */
#include "framework/local_time.h"

#include <chrono>
#include <ctime>

namespace PYX {

namespace {

constexpr int64_t kDay = 24 * 60 * 60;

} // namespace

int64_t LocalDay(int64_t time) {
    const std::chrono::seconds reading(WallClock(time));
    return std::chrono::floor<std::chrono::days>(reading).count();
}

int64_t LocalTime(int64_t day, int minute) {
    const time_t seconds = day * kDay;
    tm local{};
    // UTC midnight of that day serves only to fill in the calendar date.
    gmtime_r(&seconds, &local);
    local.tm_hour = minute / 60;
    local.tm_min = minute % 60;
    local.tm_isdst = -1; // mktime determines it
    return mktime(&local);
}

int64_t WallClock(int64_t time) {
    const time_t seconds = time;
    tm local{};
    localtime_r(&seconds, &local);
    return timegm(&local);
}

int64_t FromWallClock(int64_t reading) {
    const int64_t second = reading % kDay;
    return LocalTime(reading / kDay, int(second / 60)) + second % 60;
}

} // namespace PYX
