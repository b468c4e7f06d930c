#pragma once

#include "tools/balance/heroes.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

/** A fight in a dungeon, on the hell road, in the tower or at the banquet. */
struct Encounter {
    std::string name; // as in tools/tables/strength.txt
    int level = 1;    // level of the monsters
    int32_t recommended = 0;
    bool withAllies = false; // three guild members help, without companions
    peers::Team opponents;
    int32_t experience = 0; // for a victory
    int stamina = 0;        // price of the fight; 0 if it is free
};

/** All fights in the loaded tables. `placements` is the file beside the package's assets. */
std::vector<Encounter> AllEncounters(const std::string& placements);

/** Places the team as the foe's skill wants it, which the game tells the player. */
PreparedTeam Placed(PreparedTeam team, const Encounter& encounter);

/** Heroes of all levels and kinds. Each is prepared once. */
class Heroes {
public:
    Heroes();
    const PreparedTeam& Get(int profession, int level, int care);
    /** The team for that fight, well placed, and the power of its hero. */
    PreparedTeam For(const Encounter& encounter, int profession, int level, int care);
    /** Those who only follow the quests, if these lead to that fight. */
    std::vector<PreparedTeam> BeginnersFor(const Encounter& encounter) const;

private:
    std::mutex mutex_;
    peers::World world_;
    std::map<std::tuple<int, int, int>, PreparedTeam> prepared_;
    std::vector<PreparedTeam> beginners_;
};

/** Returns the number of victories. */
int Victories(const PreparedTeam& team, const Encounter& encounter, int fights);
