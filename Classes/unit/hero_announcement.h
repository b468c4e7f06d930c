#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** Fires the events of the hero, its goods and its buddies, so that all listeners update what they
 *  show. The reported differences are 0, so no gain or loss is shown. */
void AnnounceHero(QVHeroUnit& hero);

} // namespace Hollowmere
