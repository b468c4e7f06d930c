#pragma once

#include "Classes/att/mission_attributes.h"
#include "server/fight.h"
#include "server/world.h"

/** How well players improve their heroes, from 1 (only by single buttons) to 10 (in every way).
 *  None of them pays. */
constexpr int kCareless = 1, kCareful = 7, kThorough = 10;

struct PreparedTeam {
    peers::Team team;
    int32_t power = 0; // as shown to players
};

/** The hero of such a player at that level, with its companions. */
PreparedTeam Prepare(peers::World& world, int profession, int level, int care);

/** A monster that a quest of the story asks to beat, and the team that comes to it. */
struct QuestFight {
    const Hollowmere::MissionAttribute* quest = nullptr;
    int level = 1; // of the hero
    PreparedTeam team;
};

/** The fights of the story up to that level, for a player who does exactly what its quests ask: has
 *  only the equipment and the experience that they give. */
std::vector<QuestFight> FollowStory(peers::World& world, int profession, int lastLevel);

/** Teams of the first levels whose players only follow the quests. Their companions are hardly
 *  trained, and bare or in unforged equipment, so these teams are weak for their power. */
std::vector<PreparedTeam> PrepareBeginners(peers::World& world);
