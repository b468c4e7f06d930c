#include "framework/local_time.h"

#include <ctime>

namespace PYX {

namespace {

constexpr int64_t kDay = 24 * 60 * 60;

} // namespace

int64_t LocalDay(int64_t time) {
    const time_t seconds = time;
    tm local{};
    localtime_r(&seconds, &local);
    local.tm_hour = local.tm_min = local.tm_sec = 0;
    return timegm(&local) / kDay;
}

int64_t LocalTime(int64_t day, int minute) {
    const time_t seconds = day * kDay;
    tm local{};
    gmtime_r(&seconds, &local);
    local.tm_hour = minute / 60;
    local.tm_min = minute % 60;
    local.tm_isdst = -1; // mktime determines it
    return mktime(&local);
}

} // namespace PYX
