#pragma once

#include <cstdint>

namespace Hollowmere {

/** The codes in a battle's record, which the server writes and the client replays. */
struct BattleCodes {
    /** The kinds of actions. All but the first and the last are followed by a unit. */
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
    /** The kinds of entries in the list of fighters. */
    enum Define : uint8_t { kNoDefine = 0, kMonster = 1, kPlayer = 2, kBuddy = 3 };
    /** The values on the action bar at which a fighter strikes, and casts its skill. */
    static constexpr int kReadyAction = 2000, kCastAction = 2500;
    /** The class of monsters that lead others and are larger. */
    static constexpr int kLeader = 2;
    static constexpr uint8_t kCriticalHit = 0x80; // flag in the unit byte of a hit
};

} // namespace Hollowmere
