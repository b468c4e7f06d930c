#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** After an inheritance: if the heir rests while the giver fights, offers to exchange them. */
void OfferPlace(const QVBuddyUnit& heir, const QVBuddyUnit& giver);

} // namespace Hollowmere
