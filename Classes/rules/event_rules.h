#pragma once

#include <algorithm>
#include <cstdint>

// Prices in ingots, opponents and prizes of events with fixed hours.

namespace Hollowmere {

/** The world bosses, which all players fight together. */
struct WorldBossRules {
    static constexpr int32_t kInspirePrice = 10, kRevivePrice = 30;
    static constexpr int32_t kBonus = 10; // per cent for each inspiration

    static int32_t InspirePrice(int32_t before) {
        return kInspirePrice * (std::clamp(before, 0, 1'000'000) + 1);
    }
};

/** The soul-robbing event. */
struct RobSoulRules {
    static constexpr int32_t kInspirePrice = 5, kRefreshPrice = 10;
    static constexpr int32_t kMostInspires = 10;
    static constexpr int32_t kBonus = 10; // per cent for each inspiration
    /** A round offers one opponent of each kind. The power is in per cent of that of equals. */
    struct Opponent {
        const char* name;
        int32_t power;
    };
    static constexpr Opponent kOpponents[] = {{"软柿子", 60}, {"半斤八两", 95}, {"硬骨头", 140}};
    /** In the packet with the hero's state, smaller times are seconds until the event begins. */
    static constexpr int32_t kBegun = 1000;

    struct Prize {
        int32_t money, prestige, lifeSouls;
    };
    /** For the last victory of a streak, and for ending that streak of another player. */
    static constexpr Prize PrizeFor(int32_t streak) {
        const int32_t times = std::min(streak, 10);
        return {1000 * times, 2 * times, 5 * times};
    }
    /** The price of one more fight in this round. */
    static int32_t FightPrice(int32_t bought) { return 30 + 10 * std::clamp(bought, 0, 1'000'000); }
};

} // namespace Hollowmere
