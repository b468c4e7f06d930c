#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/att/classify.h"

#include <cstdint>
#include <utility>
#include <vector>

// Rules about goods and bags. The client's QVGoods and the server's Goods convert themselves to a
// GoodsState; the index in a list is the slot.

namespace Hollowmere {

struct BattleAttribute;
struct ItemAttribute;

struct GoodsState {
    const ItemAttribute* item = nullptr; // null: the slot is empty
    int32_t stack = 0;                   // for goods that do not stack: the durability
    uint32_t forged = 0;
    uint32_t soulKind = 0, soulLevel = 0;
    BattleData made; // statistics from forging and gems
    BattleData soul; // statistics from the level of a ghost soul
};
using SlotStates = std::vector<GoodsState>;

/** The statistics that one piece gives to its wearer. */
BattleData StatisticsOf(const GoodsState& goods, const BattleAttribute& wearer);
/** Those of all worn goods, and of the combinations of their souls. */
BattleData WornStatistics(const SlotStates& worn, const BattleAttribute& wearer);
/** The sum of the levels of all souls in one of the three groups that raise that statistic. */
uint32_t SumSouls(const SlotStates& worn, unsigned group, int32_t statistic);
/** Whether the souls of a group reach a combination; tier 4 is the best. */
bool ReachesSoulTier(const SlotStates& worn, unsigned group, ProfessionClassify profession,
                     unsigned tier);

/** The statistics of a fighter with that record and level, including all additions. */
BattleData FighterStatistics(const BattleAttribute& record, int32_t level, const BattleData& added);

/** Sorts a bag and fills each stack from the next one. Returns for each new slot the old slot and
 *  the stack. */
std::vector<std::pair<uint32_t, uint32_t>> SortedBag(const SlotStates& slots);

} // namespace Hollowmere
