#pragma once

#include "Classes/att/csv_rows.h"

namespace Hollowmere {

/** What a recharge of so many ingots brings on top. */
ChargeReturnAtt _ChargeReturnGold(unsigned amount);

/** The ingots among the gifts for days of play come twice from VIP level 5 on. */
bool DoublesLoginGift(uint32_t item, int vipLevel);

} // namespace Hollowmere
