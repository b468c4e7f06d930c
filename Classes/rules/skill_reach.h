#pragma once

#include "Classes/rules/formations_rules.h"

#include <cstdint>

namespace Hollowmere {

/** Whom a skill hits (SkillAttribute::FireTarget), beginning with the nearest opponent. */
enum SkillReach : int32_t {
    SkillReach_One = 1,
    SkillReach_Line = 2, // also who stands behind or before him
    SkillReach_All = 3,
    SkillReach_Abreast = 4,  // instead of him, the front column
    SkillReach_Weakest = 5,  // instead of him, whoever has the least life left
    SkillReach_Rear = 6,     // instead of him, the column farthest back
    SkillReach_Middle = 7,   // instead of him, the middle row
    SkillReach_Stoutest = 8, // instead of him, whoever has the most life left
};

/** Whether a skill can hit who stands there, by the place alone. `back` is the column farthest back
 *  in which somebody stands. */
constexpr bool HitsPlace(int32_t reach, FormationRules::Place place, int back) {
    return reach == SkillReach_Rear ? place.column == back
                                    : reach != SkillReach_Middle || place.row == 1;
}

/** Whether a skill that begins in the column `front` can hit who stands at both places. */
constexpr bool HitsBoth(int32_t reach, FormationRules::Place one, FormationRules::Place other,
                        int front) {
    return reach == SkillReach_Line
               ? one.row == other.row
               : reach == SkillReach_Abreast && one.column == front && other.column == front;
}

} // namespace Hollowmere
