#pragma once

#include "server/fight.h"
#include "server/world.h"

/** How well players improve their heroes, from 1 (only by single buttons) to 10 (in every way).
 * None of them pays. */
constexpr int kCareless = 1, kCareful = 7, kThorough = 10;

struct PreparedTeam {
    peers::Team team;
    int32_t power = 0; // as shown to players
};

/** The hero of such a player at that level, with its companions. */
PreparedTeam Prepare(peers::World& world, int profession, int level, int care);

/** Teams of the first levels whose players only follow the quests. Their companions are hardly
 *  trained, and bare or in unforged equipment, so these teams are weak for their power. */
std::vector<PreparedTeam> PrepareBeginners(peers::World& world);
