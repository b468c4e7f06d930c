#pragma once

#include "Classes/att/item_attribute.h"

#include <vector>

// The statistics that improved goods add to their wearer, computed from the tables. Client and
// server use the same functions.

namespace Hollowmere {

struct GhostSoulCombineAttribute;

constexpr uint32_t kHighestGhostSoul = 10;
constexpr unsigned kSoulTiers = 5; // tiers of each combination, the best last

/** Also for magic equipment, whose level is its number of stars. */
BattleData ForgeStatistics(const ItemAttribute& item, uint32_t level);
/** A hole without a gem is a null entry. */
BattleData GemStatistics(const std::vector<REF<ItemAttribute>>& gems);
/** Returns no statistics for goods that are no ghost soul. */
BattleData GhostSoulStatistics(const ItemAttribute& item, uint32_t kind, uint32_t level);
/** The statistic that a ghost soul of this kind raises. */
BattleDataClassify GhostSoulKindStat(uint32_t kind);

/** The combined effect of the souls of one group, in five tiers. The fourth profession has its own
 *  rows. Null without a table. */
const GhostSoulCombineAttribute* FindSoulCombination(unsigned group, ProfessionClassify profession,
                                                     unsigned tier);

} // namespace Hollowmere
