#pragma once

#include "Classes/att/csv_rows.h"

namespace Hollowmere {

/** What a recharge of so many ingots brings on top. */
ChargeReturnAtt _ChargeReturnGold(unsigned amount);

} // namespace Hollowmere
