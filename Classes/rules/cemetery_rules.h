#pragma once

#include "Classes/rules/home_state.h"

namespace Hollowmere {

struct VipCapability;

/** Skill points of a new hero: the price of a first secret. */
constexpr int kFirstSkillPoints = 20;
/** Skill points that the hero gets for each level of its ghost fire above the first. */
constexpr int kSkillPointsOfFireLevel = 10;

int32_t FireExperienceNeeded(uint32_t level);
/** The price in ingots of the next speed-up today. */
int64_t FireSpeedUpPrice(const HomeCemetery& cemetery);
/** The reason why the training can't be sped up, apart from the price; null when it can. */
const char* FireSpeedUpObjection(const HomeCemetery& cemetery, bool ingots,
                                 const VipCapability* vip);

} // namespace Hollowmere
