#pragma once

namespace Hollowmere {

/** The marks on the main screen that tell of a running event, by the tags of its layout. */
enum EventMark : int {
    Mark_DailyMissions = 5150,
    Mark_RobSoul = 5350,
    Mark_GlobalBoss = 5351,
    Mark_Match1V1 = 5352,
    Mark_GuildWar = 5353,
};

/** False while there is no main screen, or the screen lacks the mark. */
bool ShowEventMark(EventMark mark, bool shown);

/** For an event that is open to the player: the mark, and the button of all such events calls for
 *  attention. */
void ShowEventState(EventMark mark, bool running);

} // namespace Hollowmere
