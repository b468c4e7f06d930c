#pragma once

#include "Classes/att/Forward.h"

#include <cstdint>

// How ghost souls grow by devouring others, and when more of them come to who calls.

namespace Hollowmere {

struct GhostSoulActivityAttribute;

struct SoulGrowth {
    uint32_t level = 1;
    uint32_t experience = 0; // in all
    bool operator==(const SoulGrowth&) const = default;
};

/** What a soul gives to the one that devours it. */
uint32_t SoulNourishment(const ItemAttribute& soul, uint32_t experience);
/** At which experience the soul rises to the next level. */
uint32_t SoulStep(const ItemAttribute& soul, uint32_t level);
/** What becomes of a soul. Of what the highest level doesn't need nothing is kept. */
SoulGrowth FeedSoul(const ItemAttribute& soul, SoulGrowth now, uint32_t experience);
/** No soul devours one of a better quality. */
bool MayDevour(const ItemAttribute& soul, const ItemAttribute& food);

bool IsSoulActivityOn(const GhostSoulActivityAttribute& activity, uint64_t now);

} // namespace Hollowmere
