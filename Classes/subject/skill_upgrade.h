#pragma once

#include "Classes/att/csv_rows.h"
#include "Classes/att/skill_attribute.h"

namespace Hollowmere {

// What a row of the table of skill upgrades does to the numbers of a skill. `base` is the skill as
// everybody has it, or null. Both answer false, and change nothing, when the skill has no such
// number.

bool ApplyUpgrade(SkillAttribute& skill, int classify, const SkillUpLevAttribute& row,
                  const SkillAttribute* base);
bool RemoveUpgrade(SkillAttribute& skill, int classify, const SkillAttribute* base);

} // namespace Hollowmere
