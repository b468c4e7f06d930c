#pragma once

#include <cstddef>

namespace Hollowmere {

/** Effects that are played above the main screen when something good has happened, as the list of
 *  pictures counts them. */
enum NewsEffect : size_t {
    News_MissionAccepted = 7,
    News_MissionCompleted = 8,
    News_BuddyHired = 9,
};

/** Does nothing while there is no main screen. */
void ShowNewsEffect(NewsEffect effect);

} // namespace Hollowmere
