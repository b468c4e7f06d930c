#pragma once

#include "Classes/rules/formations_rules.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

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

/** How far an attacker in that row has to go. Whoever stands in front shields those behind him, and
 *  among them the attacker chooses the nearest row. */
constexpr int StepsTo(FormationRules::Place place, int row) {
    constexpr int kRows = 3;
    return kRows * place.column + (place.row < row ? row - place.row : place.row - row);
}

/** Those of a team whom a skill looks for by their places. If there are none, it hits whoever is
 *  nearest. `placeOf` returns the place of a member. */
template <class Team, class PlaceOf>
Team FindSought(Team team, int32_t reach, PlaceOf placeOf) {
    int front = FormationRules::kSlots, back = 0;
    for (const auto& one : team) {
        front = std::min(front, placeOf(one).column);
        back = std::max(back, placeOf(one).column);
    }
    std::erase_if(team, [&](const auto& one) {
        const FormationRules::Place place = placeOf(one);
        return (reach == SkillReach_Abreast && place.column != front) ||
               (reach == SkillReach_Rear && place.column != back) ||
               (reach == SkillReach_Middle && place.row != 1);
    });
    return team;
}

/** Whether a skill that begins with whoever stands at `first` also hits the other one. */
constexpr bool HitsTogether(int32_t reach, FormationRules::Place first,
                            FormationRules::Place other) {
    switch (reach) {
    case SkillReach_All:
        return true;
    case SkillReach_Line:
    case SkillReach_Middle:
        return other.row == first.row;
    case SkillReach_Abreast:
    case SkillReach_Rear:
        return other.column == first.column;
    default:
        return false;
    }
}

/** Whether the team stands as well as it can against a skill that hits a whole row, although some
 *  share one: it has more fighters than there are rows, and nobody can move to a row with fewer.
 *  Bit n of the layout: slot n may be used. */
template <class Team, class PlaceOf>
bool FillsRows(const Team& team, PlaceOf placeOf, uint32_t layout) {
    constexpr size_t kRows = 3;
    std::array<int, kRows> standing{}, free{};
    for (int slot = 0; slot < FormationRules::kSlots; ++slot)
        free[size_t(FormationRules::PlaceOf(slot).row)] += int(layout >> slot & 1);
    for (const auto& one : team) {
        ++standing[size_t(placeOf(one).row)];
        --free[size_t(placeOf(one).row)];
    }
    const int most = *std::ranges::max_element(standing);
    for (size_t row = 0; row < kRows; ++row)
        if (most >= standing[row] + 2 && free[row] > 0) return false;
    return team.size() > kRows;
}

} // namespace Hollowmere
