#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/battle_data.h"
#include "engine/geometry.h"
#include "framework/xstring.h"

namespace Hollowmere {

// Names as the player reads them. What does not exist has the first one of its table.

const char* ValueName(ValueIconShow kind);
const char* ProfessionName(int profession);
/** Of a BattleDataClassify. With `unified`, both kinds of damage are one. */
const char* StatisticName(int kind, bool unified = false);

/** The first one that has a value; 0 for none. */
int FirstStatistic(const BattleData& block);
/** "攻击 12%" for a bonus, else "攻击 120". */
pyx_singlebyte::XString StatisticText(int kind, BattleData::Pair pair);

/** The colour in which names of that quality stand. */
pane::Rgb QualityColor(int quality);

} // namespace Hollowmere
