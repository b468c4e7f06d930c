#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Hollowmere {

/** The rules of both tournaments, of players and of guilds: registration, a contest for points, and
 *  four knockout rounds of the best sixteen. In each knockout a hero may back one entrant, if it
 *  has spent enough ingots since the tournament began. */
struct MatchRules {
    enum Step : uint32_t {
        kNoMatch = 0,
        kEntering = 1,
        kPoints = 2,
        kFirstKnockout = 3,
        kFinal = 6,
        kFinished = 7,
    };
    static constexpr size_t kUnits = 16, kKnockouts = 4;
    static constexpr int32_t kHeroLevel = 50; // minimum level of the hero
    /** The ingots that a hero must have spent to back an entrant, for each knockout. */
    static constexpr std::array<int32_t, kKnockouts> sm_AnteNeedCostGold{0, 300, 600, 1200};
    /** The ingots for an entrant of the best sixteen, by the number of knockouts won. */
    static constexpr std::array<int32_t, kKnockouts + 1> kPrizes{20, 50, 100, 200, 500};

    static unsigned UnitsAtStep(uint32_t step) {
        return step < kFirstKnockout || step > kFinal ? 0 : kUnits >> (step - kFirstKnockout);
    }

    struct Backer {
        int32_t level, goldSpent;
        const std::array<int32_t, kKnockouts>& backings; // 0: nobody in that knockout
    };
    /** `flag` is negative while entrants can be backed; `unit` is the index within the round. */
    static bool CanBack(uint32_t step, int32_t flag, const Backer& backer, unsigned unit) {
        if (backer.level < kHeroLevel || flag >= 0 || unit >= UnitsAtStep(step)) return false;
        const size_t knockout = step - kFirstKnockout;
        return backer.backings[knockout] == 0 && backer.goldSpent >= sm_AnteNeedCostGold[knockout];
    }

    /** Moves the winners up; two places become one. Bit n: the n-th entrant has won. */
    template <class Unit>
    static std::vector<Unit> Advance(const std::vector<Unit>& round, uint32_t winners) {
        std::vector<Unit> next(round.size() / 2);
        for (size_t place = 0; place < round.size(); ++place)
            if (winners >> place & 1) next[place / 2] = round[place];
        return next;
    }
};

} // namespace Hollowmere
