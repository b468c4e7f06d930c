#pragma once

#include <cstdint>

namespace Hollowmere {

constexpr int32_t kSecondQueuePrice = 100; // ingots

/** Ingots for ending the wait of a queue: one for each whole minute, plus one. */
constexpr int32_t QueueSpeedUpPrice(int32_t secondsLeft) {
    return secondsLeft / 60 + 1;
}

} // namespace Hollowmere
