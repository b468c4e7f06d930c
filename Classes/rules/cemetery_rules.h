#pragma once

#include "Classes/rules/home_state.h"

#include <vector>

namespace Hollowmere {

struct VipCapability;

/** Skill points that the hero gets for each of its levels and of those of its ghost fire, above the
 *  first. */
constexpr int kSkillPointsOfLevel = 3, kSkillPointsOfFireLevel = 10;

int32_t FireExperienceNeeded(uint32_t level);
/** The rows of all secrets in the order in which the ghost fire unlocks them, one for each of its
 *  levels: the first ones of each kind, then the second ones, and so on. */
std::vector<uint8_t> SecretsOfFire();
/** The price in ingots of the next speed-up today. */
int64_t FireSpeedUpPrice(const HomeCemetery& cemetery);
/** The reason why the training can't be sped up, apart from the price; null when it can. */
const char* FireSpeedUpObjection(const HomeCemetery& cemetery, bool ingots,
                                 const VipCapability* vip);

} // namespace Hollowmere
