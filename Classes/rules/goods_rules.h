#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/att/classify.h"

#include <cstdint>
#include <utility>
#include <vector>

// How goods count and lie. The client's QVGoods and the server's Goods describe themselves as a
// GoodsState; slots keep their numbers.

namespace Hollowmere {

struct BattleAttribute;
struct ItemAttribute;

struct GoodsState {
    const ItemAttribute* item = nullptr; // null: the slot is empty
    int32_t stack = 0;                   // or the durability of what does not stack
    uint32_t forged = 0;
    uint32_t soulKind = 0, soulLevel = 0;
    BattleData made; // what forging and gems add
    BattleData soul; // what its level as a ghost soul adds
};
using SlotStates = std::vector<GoodsState>;

/** What somebody gains by what he wears. */
BattleData WornStatistics(const SlotStates& worn, const BattleAttribute& wearer);
/** The levels of the souls in one of the three groups that raise that statistic. */
uint32_t SumSouls(const SlotStates& worn, unsigned group, int32_t statistic);
/** Whether the souls of a group reach what they gain something for together; tier 4 is the best. */
bool ReachesSoulTier(const SlotStates& worn, unsigned group, ProfessionClassify profession,
                     unsigned tier);

/** What a fighter of that record has at a level, with all that is added to it. */
BattleData FighterStatistics(const BattleAttribute& record, int32_t level, const BattleData& added);

/** Sorts a bag and fills each stack from the next one. Answers for each new slot which old one
 *  comes there, and with which stack. */
std::vector<std::pair<uint32_t, uint32_t>> SortedBag(const SlotStates& slots);

} // namespace Hollowmere
