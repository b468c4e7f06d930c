#pragma once

#include "Classes/att/csv_rows.h"
#include "Classes/att/skill_attribute.h"

namespace Hollowmere {

// Apply or remove the change that a row of the table of skill upgrades makes. `base` is the skill
// without upgrades, or null. Both return false, and change nothing, when the skill lacks that
// number.

bool ApplyUpgrade(SkillAttribute& skill, int classify, const SkillUpLevAttribute& row,
                  const SkillAttribute* base);
bool RemoveUpgrade(SkillAttribute& skill, int classify, const SkillAttribute* base);

} // namespace Hollowmere
