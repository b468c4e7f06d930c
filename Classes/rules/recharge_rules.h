#pragma once

#include "Classes/att/csv_rows.h"

#include <string_view>

namespace Hollowmere {

constexpr int32_t kIngotsForYuan = 10;

/** The bonus for a recharge of that many ingots. */
ChargeReturnAtt _ChargeReturnGold(unsigned amount);

/** Whether a product of the channel's service is the card, which gives ingots each day. */
constexpr bool IsMonthlyCard(std::string_view product) {
    return product.find("month") != product.npos;
}

/** From VIP level 5 on, the ingots among the login gifts are doubled. */
bool DoublesLoginGift(const ItemAttribute& item, int vipLevel);

} // namespace Hollowmere
