#include "engine/clock.h"

#include <atomic>
#include <chrono>
#include <cmath>

namespace pane {

namespace {

// Nanoseconds, so that many short frames add up to whole milliseconds. Negative: the system's time.
std::atomic<int64_t> fixedTime{-1};

} // namespace

int64_t Clock::milliseconds() {
    using namespace std::chrono;
    const int64_t fixed = fixedTime;
    if (fixed >= 0) return fixed / 1000000;
    return duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
}

void Clock::set(int64_t milliseconds) {
    fixedTime = milliseconds * 1000000;
}

void Clock::advance(double seconds) {
    if (fixedTime >= 0) fixedTime += std::llround(seconds * 1e9);
}

void Clock::useSystem() {
    fixedTime = -1;
}

} // namespace pane
