#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_data.h"
#include "framework/data_file.h"

namespace Hollowmere {

/** The statistics that a rank adds to its leader and to each of his buddies. */
inline BattleData BuddyRankStatistics(int rank) {
    BattleData sum{};
    const BuddyRankAttribute* row = RowOrLast(theAtt.BuddyRanks, rank);
    if (!row) return sum;
    sum.Add(BattleData_MaxLife, {row->MaxLife});
    sum.Add(BattleData_Repel, {row->Repel});
    sum.Add(BattleData_Volition, {row->Volition});
    return sum;
}

} // namespace Hollowmere
