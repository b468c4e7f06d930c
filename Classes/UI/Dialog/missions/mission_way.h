#pragma once

#include "Classes/att/Forward.h"

namespace Hollowmere {

/** Starts the next step of a quest for the player: walks to the required character and talks, uses
 *  the world map if he is elsewhere, or points at the required button. */
void FollowMission(unsigned mission);

/** Travels to a character in another town, and talks to him. */
void TravelTo(const PopulaceAttribute& person);

/** The quest for a hero who lacks levels: a finished one, the main quest first; else the one that
 *  brings the most experience. Null if none is open. */
const MissionAttribute* FindQuestForLevels();
/** The same, but none that wants a foe of the open dungeon, who has just won. */
const MissionAttribute* FindQuestAfterDefeat();
/** Whether the quest can be handed in. */
bool IsFinished(const MissionAttribute& quest);
/** The finished quest whose reward contains the most paper money; null if none waits. */
const MissionAttribute* FindQuestForMoney();

} // namespace Hollowmere
