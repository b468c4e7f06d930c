#pragma once

#include "Classes/att/csv_rows.h"

namespace Hollowmere {

constexpr int32_t kIngotsForYuan = 10;

/** The bonus for a recharge of that many ingots. */
ChargeReturnAtt _ChargeReturnGold(unsigned amount);

/** From VIP level 5 on, the ingots among the login gifts are doubled. */
bool DoublesLoginGift(const ItemAttribute& item, int vipLevel);

} // namespace Hollowmere
