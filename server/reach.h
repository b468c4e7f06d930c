#pragma once

#include "server/map_file.h"

namespace peers {

/** Somebody whom a request names, or why the hero is not before him. */
struct Reached {
    const PlacedUnit* unit = nullptr;
    std::string objection;

    explicit operator bool() const { return unit != nullptr; }
    const PlacedUnit* operator->() const { return unit; }
};

/** The only way to somebody on a map, for a client may name anybody. The hero stands beside him, or
 *  the map is a dungeon, or the map of the world, that is open to the hero; his mission shows him,
 *  and who stands before him is beaten. */
Reached reach(World& world, const Hero& hero, const std::string& scene, uint32_t unitId);

/** A function of somebody, by its element in a map or a record. Empty when it is not for that
 *  hero, and for a missing one. */
REF<Hollowmere::PopulaceFunctionEffector> offer(World& world, const Hero& hero,
                                                const REF<pyx_singlebyte::XmlNode>& function);
REF<Hollowmere::PopulaceFunctionEffector> makeFunction(pyx_singlebyte::XmlNode& function);

} // namespace peers
