#pragma once

#include <cstdint>

namespace Hollowmere {

/** The codes of a battle's record, which the server writes and the client replays. */
struct BattleCodes {
    /** What happens. All but the first and the last begin with a unit. */
    enum Code : uint8_t {
        kStep = 0,
        kWait = 4,
        kCommand = 5,
        kAnger = 6,
        kMove = 7,
        kStepForward = 8,
        kAttack = 9,
        kSkill = 10,
        kHit = 11,
        kDodge = 12,
        kBlock = 13,
        kPair = 14,
        kDeath = 15,
        kBufferGain = 16,
        kBufferLoss = 17,
        kTurnBack = 18,
        kEnd = 19,
    };
    /** What the list of fighters consists of. */
    enum Define : uint8_t { kNoDefine = 0, kMonster = 1, kPlayer = 2, kBuddy = 3 };
    static constexpr uint8_t kCriticalHit = 0x80; // beside the unit of a hit
};

} // namespace Hollowmere
