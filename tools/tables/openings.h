#pragma once

#include "framework/guid.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace Hollowmere {
struct MissionAttribute;
}

/** From which level of the hero on everything can be reached, by the tables that the game goes by.
 *  What nobody ever reaches has kNever. */
class Openings {
public:
    static constexpr int kNever = 1'000'000;

    Openings();

    int OfTown(std::string_view scene) const; // "dengshi.scene"
    int OfPerson(const _GUID& person) const;
    /** A row of the table of the main screen's functions. */
    int OfFunction(size_t row) const;
    /** What the home offers, once its buildings are raised as far as the hero's level allows. */
    int OfHomeFunction(int function) const;
    /** When a quest is offered at the latest: its own level, and those of all quests before it. */
    int OfQuest(uint32_t mission) const;
    /** Where a monster stands in a dungeon. */
    int OfMonster(const _GUID& monster) const;
    /** The quest that opens the monster's dungeon; 0 when there is none. */
    uint32_t QuestToMonster(const _GUID& monster) const;
    /** The first level at which somebody sells it or a monster drops it. */
    int OfGoods(const _GUID& item) const;

    /** The quests before a quest, and those before them. */
    static std::set<uint32_t> QuestsBefore(uint32_t mission);

private:
    std::map<std::string, int, std::less<>> towns_;
    std::map<_GUID, int> goods_;
};
