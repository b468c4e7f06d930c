#pragma once

#include "Classes/rules/home_state.h"

namespace Hollowmere {

struct VipCapability;

/** Skill points that the hero gets for each of its levels and of those of its ghost fire, above the
 *  first. */
constexpr int kSkillPointsOfLevel = 3, kSkillPointsOfFireLevel = 10;

int32_t FireExperienceNeeded(uint32_t level);
/** The price in ingots of the next speed-up today. */
int64_t FireSpeedUpPrice(const HomeCemetery& cemetery);
/** The reason why the training can't be sped up, apart from the price; null when it can. */
const char* FireSpeedUpObjection(const HomeCemetery& cemetery, bool ingots,
                                 const VipCapability* vip);

} // namespace Hollowmere
