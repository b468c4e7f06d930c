#pragma once

namespace Hollowmere {

/** The marks on the main screen that tell of a running event, by the tags of its layout. */
enum EventMark : int {
    Mark_DailyMissions = 5150,
    Mark_Match1V1 = 5352,
    Mark_GuildWar = 5353,
};

/** False while there is no main screen, or the screen lacks the mark. */
bool ShowEventMark(EventMark mark, bool shown);

} // namespace Hollowmere
