#pragma once

#include "Classes/rules/home_state.h"

namespace Hollowmere {

struct VipCapability;

/** With each level of its fire, beyond the first, a hero gets so many points for secrets. */
constexpr int kSkillPointsOfFireLevel = 10;

/** What the ghost fire must gain to reach the next level. */
int32_t FireExperienceNeeded(uint32_t level);
/** Ingots for the next speed-up of the day. */
int64_t FireSpeedUpPrice(const HomeCemetery& cemetery);
/** Why the training can't be hurried, besides the price; null when it can. */
const char* FireSpeedUpObjection(const HomeCemetery& cemetery, bool ingots,
                                 const VipCapability* vip);

} // namespace Hollowmere
