#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace Hollowmere {

/** The sky-lamp game: three cards hide lamps, and blowing at them adds lamps. Each card can be
 *  turned once. When all are turned, the turn is over and there are three new cards.
 *
 *  A negative number counts as above every limit. */
struct SkylampState {
    static constexpr int kMostLamps = 100, kMostBlows = 10, kTurns = 5;
    static constexpr int kMoreByBlow = 2;                    // lamps on each card
    static constexpr int kBlowPrice = 20, kDoublePrice = 30; // ingots; the first blow is free

    int32_t Blows = 0; // today, like the next two
    int32_t Turns = 0;
    bool Double = false;
    std::array<int32_t, 3> Cards{}; // the lamps on each card; negative: already turned

    static bool IsBelow(int32_t value, int limit) { return uint32_t(value) < uint32_t(limit); }
    static bool HasRoom(int32_t lamps) { return IsBelow(lamps, kMostLamps); }

    int BlowPriceNow() const { return Blows == 0 ? 0 : kBlowPrice; }
    bool CanPayBlow(int32_t ingots) const {
        return IsBelow(Blows, kMostBlows) && ingots >= BlowPriceNow();
    }
    bool MayFlip(int32_t lamps) const { return HasRoom(lamps) && IsBelow(Turns, kTurns); }
    bool MayFlip(int32_t lamps, unsigned card) const {
        return MayFlip(lamps) && card < Cards.size() && Cards[card] >= 0;
    }
    /** At most one card may have been turned. */
    bool MayBlow(int32_t lamps, int32_t ingots) const {
        return MayFlip(lamps) && CanPayBlow(ingots) &&
               std::count_if(Cards.begin(), Cards.end(), [](int32_t card) { return card < 0; }) <=
                   1;
    }
    bool MayDouble(int32_t lamps, int32_t ingots) const {
        return !Double && MayFlip(lamps) && ingots >= kDoublePrice;
    }
};

} // namespace Hollowmere
