#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/battle_data.h"
#include "engine/geometry.h"
#include "framework/xstring.h"

namespace Hollowmere {

// Names for the player. Invalid numbers return the first name of the table.

const char* ValueName(ValueIconShow kind);
const char* ProfessionName(int profession);
/** `kind` is a BattleDataClassify. With `unified`, both kinds of damage have one name. */
const char* StatisticName(int kind, bool unified = false);

/** The first statistic that is not zero; 0 when there is none. */
int FirstStatistic(const BattleData& block);
/** "攻击 12%" for a bonus, "攻击 120" for a value. */
pyx_singlebyte::XString StatisticText(int kind, BattleData::Pair pair);

/** The text colour for names of that quality. */
pane::Rgb QualityColor(int quality);

} // namespace Hollowmere
