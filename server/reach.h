#pragma once

#include "server/map_file.h"

namespace peers {

/** The unit that a request names, or the reason why the hero can't reach it. */
struct Reached {
    const PlacedUnit* unit = nullptr;
    std::string objection;

    explicit operator bool() const { return unit != nullptr; }
    const PlacedUnit* operator->() const { return unit; }
};

enum class Distance { Beside, SameMap };

/** The only way to look up a unit on a map, because a client may name any unit. The hero must stand
 *  beside it, or the map must be a dungeon, or the world map, that is open to the hero. The hero's
 *  quests must make the unit visible, and the units before it must be beaten. */
Reached reach(World& world, const Hero& hero, const std::string& scene, uint32_t unitId,
              Distance needed = Distance::Beside);

/** A function of a unit, by its element in a map or a record. Empty when it is missing or not
 *  available to the hero. */
REF<Hollowmere::PopulaceFunctionEffector> offer(World& world, const Hero& hero,
                                                const REF<pyx_singlebyte::XmlNode>& function);
REF<Hollowmere::PopulaceFunctionEffector> makeFunction(pyx_singlebyte::XmlNode& function);
/** Whether any character offers a function of that class to the hero. For requests that name no
 *  character, because other dialogs lead to the function, too. */
bool isOffered(World& world, const Hero& hero, uint64_t classId);

} // namespace peers
