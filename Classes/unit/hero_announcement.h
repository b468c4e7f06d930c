#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** Tells everybody who listens to the hero, its goods or its buddies that all of them may be new.
 * No amount has changed by anything, so nothing is shown as won or lost. */
void AnnounceHero(QVHeroUnit& hero);

} // namespace Hollowmere
