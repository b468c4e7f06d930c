#pragma once

#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** Formats an amount for the player: from 100000 on in ten-thousands ("12万"). */
pyx_singlebyte::XString MoneyConvert(int64_t amount);
/** The same for the small space beside an icon: from 10000 on in ten-thousands. */
pyx_singlebyte::XString IconMoneyConvert(int64_t amount);

} // namespace Hollowmere
