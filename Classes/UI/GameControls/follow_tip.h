#pragma once

#include "Classes/application/lead_hero.h"
#include "Classes/unit/tipinfo.h"

namespace Hollowmere {

/** Call it when the player has done what the tip of that kind recommends, if there is one. */
inline void followTip(const char* kind) {
    const auto hero = leadHero();
    const int64_t tip = hero ? hero->get_Tipinfo().FindTipinfo(kind) : 0;
    if (tip) hero->get_Tipinfo().ExecuteTipinfo(tip);
}

} // namespace Hollowmere
