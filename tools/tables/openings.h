#pragma once

#include "framework/guid.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace Hollowmere {
struct MissionAttribute;
}

/** The lowest hero level at which a function, a quest, a monster or an item is available, according
 *  to the game's tables. kNever if it never is. */
class Openings {
public:
    static constexpr int kNever = 1'000'000;

    Openings();

    int OfTown(std::string_view scene) const; // "dengshi.scene"
    int OfPerson(const _GUID& person) const;
    /** A row of the table of the main screen's functions. */
    int OfFunction(size_t row) const;
    /** The same for a function of the home, if its buildings are always raised at once. */
    int OfHomeFunction(int function) const;
    /** The level of a quest, or the highest one of the quests before it. */
    int OfQuest(uint32_t mission) const;
    /** The level of the dungeon with that monster. */
    int OfMonster(const _GUID& monster) const;
    /** The quest that opens the dungeon with that monster, or 0. */
    uint32_t QuestToMonster(const _GUID& monster) const;
    /** The quest that opens the first dungeon with that item; 0 if a shop sells it. */
    uint32_t QuestToGoods(const _GUID& item) const;
    /** The first level at which the item is sold or dropped. */
    int OfGoods(const _GUID& item) const;

    /** All quests that a quest depends on, directly or indirectly. */
    static std::set<uint32_t> QuestsBefore(uint32_t mission);

private:
    std::map<std::string, int, std::less<>> towns_;
    std::map<_GUID, int> goods_;
    std::set<_GUID> sold_;
};
