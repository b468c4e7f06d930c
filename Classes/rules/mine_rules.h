#pragma once

#include "Classes/rules/home_state.h"

namespace Hollowmere {

struct MinerAttribute;
struct VipCapability;

/** The bits on each of the mine's two pages. A request names the bit that it concerns. */
enum MineBit : unsigned {
    Mine_Picking = 0,    // today's free picking is still available
    Mine_Doubled = 1,    // the next miner finds twice as much
    Mine_Quadrupled = 2, // the next miner finds four times as much
    Mine_Miners = 3,     // first of four bits, one for each miner
};

constexpr unsigned kMinersOfPage = HomeMine::kBitsOfPage - Mine_Miners;

/** Null for a bit that is no miner's, and for a miner that the table lacks. */
const MinerAttribute* MinerOf(unsigned bit);
/** The best miners can be hired only from a certain VIP level on. */
bool IsMinerForHire(unsigned bit, const VipCapability& vip);
/** The factor for the next miner's yield on that page; 0: no mark, the yield is unchanged. */
int MineMultiplier(const HomeMine& mine, unsigned page);
/** Adds the workshop's bonus, in per cent. */
inline int RaisedYield(int yield, int bonus) {
    return yield + int(int64_t(bonus) * yield / 100);
}

/** The reason why the player can't use that bit, apart from the price. Null when he can; empty when
 *  no text should be shown. */
const char* MineObjection(const HomeState& home, unsigned bit, bool hasRoomForCrystals,
                          const VipCapability* vip);

} // namespace Hollowmere
