#pragma once

#include "tools/balance/heroes.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

/** Somebody whom players meet in a dungeon, in hell, in the tower or at a table. */
struct Encounter {
    std::string name; // as in tools/tables/strength.txt
    int level = 1;    // of the monsters: when they are met
    int32_t recommended = 0;
    bool withAllies = false; // three others of a guild come along, without companions
    peers::Team opponents;
};

/** Whoever can be fought, of the data that the game reads now. `placements` is the file beside the
 *  package's assets. */
std::vector<Encounter> AllEncounters(const std::string& placements);

/** Heroes of all levels and kinds. Each is prepared once. */
class Heroes {
public:
    Heroes() { world_.begin(); }
    const PreparedTeam& Get(int profession, int level, int care);
    /** The team that fights there, and the power of who leads it. */
    PreparedTeam For(const Encounter& encounter, int profession, int level, int care);

private:
    std::mutex mutex_;
    peers::World world_;
    std::map<std::tuple<int, int, int>, PreparedTeam> prepared_;
};

/** Of so many fights. */
int Victories(const PreparedTeam& team, const Encounter& encounter, int fights);
