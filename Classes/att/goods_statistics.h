#pragma once

#include "Classes/att/item_attribute.h"

#include <vector>

// What improved goods add to the statistics of their wearer, by the tables. The client and the
// server work it out alike.

namespace Hollowmere {

struct GhostSoulCombineAttribute;

constexpr uint32_t kHighestGhostSoul = 10;
constexpr unsigned kSoulTiers = 5; // of each combination, the best last

/** Also for magic equipment, whose level counts its stars. */
BattleData ForgeStatistics(const ItemAttribute& item, uint32_t level);
/** Holes without a gem are empty. */
BattleData GemStatistics(const std::vector<REF<ItemAttribute>>& gems);
/** Nothing for what is no ghost soul. */
BattleData GhostSoulStatistics(const ItemAttribute& item, uint32_t kind, uint32_t level);
/** The statistic that a kind of ghost soul raises. */
BattleDataClassify GhostSoulKindStat(uint32_t kind);

/** What the souls of one group reach together, in five tiers. The fourth profession has rows of its
 *  own. Null without a table. */
const GhostSoulCombineAttribute* FindSoulCombination(unsigned group, ProfessionClassify profession,
                                                     unsigned tier);

} // namespace Hollowmere
