#pragma once

#include <cstddef>

namespace Hollowmere {

// What the player's state shows on the main screen. Nothing happens while there is none.

/** The marks that tell of a running event, by the tags of the screen's layout. */
enum EventMark : int {
    Mark_DailyMissions = 5150,
    Mark_RobSoul = 5350,
    Mark_GlobalBoss = 5351,
    Mark_Match1V1 = 5352,
    Mark_GuildWar = 5353,
};

/** False while there is no main screen, or the screen lacks the mark. */
bool ShowEventMark(EventMark mark, bool shown);

/** For an event that is open to the player: the mark, and the button that leads to all such events
 *  calls for attention. */
void ShowEventState(EventMark mark, bool running);

/** The button of the activity bag calls for attention while a buddy in it can be hired. */
void ShowHireInActivityBag(bool offered);

/** Effects that are played when something good has happened, as the list of pictures counts them.
 */
enum NewsEffect : size_t {
    News_MissionAccepted = 7,
    News_MissionCompleted = 8,
    News_BuddyHired = 9,
};

void ShowNewsEffect(NewsEffect effect);

} // namespace Hollowmere
