#pragma once

#include "Classes/rules/home_state.h"

namespace Hollowmere {

struct MinerAttribute;
struct VipCapability;

/** The bits of each of the mine's two pages. A request names what it is about by its bit, too. */
enum MineBit : unsigned {
    Mine_Picking = 0,    // the day's free one is still there
    Mine_Doubled = 1,    // the next miner finds twice as much
    Mine_Quadrupled = 2, // or four times
    Mine_Miners = 3,     // of which there are four
};

/** Null for what is no miner's bit, and for one that the table lacks. */
const MinerAttribute* MinerOf(unsigned bit);
/** Those for ingots are choosy. */
bool IsMinerForHire(unsigned bit, const VipCapability& vip);
/** How many times as much the next miner finds there; 0 for just as much. */
int MineMultiplier(const HomeMine& mine, unsigned page);
/** With what the workshop adds, in per cent. */
inline int RaisedYield(int yield, int bonus) {
    return yield + int(int64_t(bonus) * yield / 100);
}

/** Why the player can't have what stands for that bit, besides its price. Null when he can; empty
 *  when there is nothing to explain. */
const char* MineObjection(const HomeState& home, unsigned bit, bool hasRoomForCrystals,
                          const VipCapability* vip);

} // namespace Hollowmere
