#pragma once

#include "Classes/att/Forward.h"

namespace Hollowmere {

/** Starts the next step of a quest for the player: walks to the required character and talks, uses
 *  the world map if he is elsewhere, or points at the required button. */
void FollowMission(unsigned mission);

/** Travels to a character in another town, and talks to him. */
void TravelTo(const PopulaceAttribute& person);

/** The open side quest that brings the most experience; null if there is none. */
const MissionAttribute* FindQuestForLevels();
/** The quest for a hero whom a foe has beaten: a finished one, the main quest first; else the one
 *  that brings the most experience. Null if none is open. */
const MissionAttribute* FindNextQuest();
/** Whether the quest can be handed in. */
bool IsFinished(const MissionAttribute& quest);
/** The finished quest whose reward contains the most paper money; null if none waits. */
const MissionAttribute* FindQuestForMoney();

} // namespace Hollowmere
