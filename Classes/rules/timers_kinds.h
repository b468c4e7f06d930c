#pragma once

#include <cstdint>

namespace Hollowmere {

/** The purposes of a hero's timers. The server starts and ends timers by these numbers. */
enum TimePoolClassify : int32_t {
    TimePool_Daily = 0,
    TimePool_Building1 = 1,
    TimePool_Building2 = 2,
    TimePool_GoldenEgg = 5,
    TimePool_HuntingTraps = 6,
    TimePool_NoSpeedUp = 7,
    TimePool_Field1 = 8, // first of the fields' timers, which go up to 11
    TimePool_GhostFire = 12,
    TimePool_Kitchen1 = 13,
    TimePool_Kitchen2 = 14,
    TimePool_BuddyTrain = 15,
};

} // namespace Hollowmere
