#pragma once

#include "Classes/att/Forward.h"

#include <cstdint>

// Prices and experience of ghost souls, and the hours of their activity.

namespace Hollowmere {

struct GhostSoulActivityAttribute;

struct SoulGrowth {
    uint32_t level = 1;
    uint32_t experience = 0; // total experience
    bool operator==(const SoulGrowth&) const = default;
};

constexpr int kPaidOfTenSouls = 9; // ten draws at once cost as much as nine single ones

/** The experience that a soul gives to the soul that devours it. */
uint32_t SoulNourishment(const ItemAttribute& soul, uint32_t experience);
/** The total experience at which the soul reaches the next level. */
uint32_t SoulStep(const ItemAttribute& soul, uint32_t level);
/** The new state of a soul that gains experience. The highest level drops the surplus. */
SoulGrowth FeedSoul(const ItemAttribute& soul, SoulGrowth now, uint32_t experience);
/** Whether a soul can devour another: that one must not have a better quality. */
bool MayDevour(const ItemAttribute& soul, const ItemAttribute& food);

/** Whether a soul is too good to be devoured unasked: one of the two best qualities, or a raised
 *  one. */
bool IsPreciousSoul(const ItemAttribute& soul, uint32_t level);

bool IsSoulActivityOn(const GhostSoulActivityAttribute& activity, uint64_t now);

} // namespace Hollowmere
