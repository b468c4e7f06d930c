#pragma once

#include "server/fight.h"
#include "server/world.h"

/** How players look after their heroes: 1 presses buttons and leaves, 10 leaves nothing out. Nobody
 *  of them has spent an ingot. */
constexpr int kCareless = 1, kCareful = 7, kThorough = 10;

struct PreparedTeam {
    peers::Team team;
    int32_t power = 0; // as players read it
};

/** What such a player has made of a hero by that level, with the companions that would come. */
PreparedTeam Prepare(peers::World& world, int profession, int level, int care);
