#pragma once

#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** An amount as the player reads it: in ten-thousands ("12万") from 100000 on. */
pyx_singlebyte::XString MoneyConvert(int64_t amount);
/** The same beside an icon, where there is less room: from 10000 on. */
pyx_singlebyte::XString IconMoneyConvert(int64_t amount);

} // namespace Hollowmere
