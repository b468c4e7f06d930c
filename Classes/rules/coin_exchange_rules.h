#pragma once

#include "Classes/rules/home_functions.h"
#include "Classes/rules/home_state.h"

namespace Hollowmere {

/** What an exchange brings if it brings `money` without the bonus of the home. */
inline int64_t WithHomeBonus(int64_t money, const HomeState& home) {
    return money + money * home.GetHomeFuncData(HomeFunc_AwardRate) / 100;
}

} // namespace Hollowmere
