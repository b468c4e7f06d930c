#pragma once

#include "framework/local_time.h"

#include <cstdint>
#include <ctime>
#include <functional>

/** A server's clock that begins on a Tuesday morning, when no event takes place. With the
 *  computer's clock, tests would meet the guild war on Sunday afternoons. */
inline std::function<int64_t()> quietClock() {
    constexpr int64_t kTuesday = 19675;
    constexpr int kTenOClock = 600; // minutes
    return [begun = time(nullptr)] {
        return PYX::LocalTime(kTuesday, kTenOClock) + time(nullptr) - begun;
    };
}
