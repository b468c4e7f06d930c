#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** After an inheritance: if the heir rests although it is now stronger than the giver in the
 *  formation, offers to exchange them. */
void OfferPlace(const QVBuddyUnit& heir, const QVBuddyUnit& giver);

} // namespace Hollowmere
