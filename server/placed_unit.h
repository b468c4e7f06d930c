#pragma once

#include "framework/xml_document.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Hollowmere {
class PopulaceFunctionEffector;
struct PopulaceAttribute;
} // namespace Hollowmere

namespace peers {

/** Somebody or something that a scene file puts on a map: a shopkeeper, a gate, a monster. */
struct PlacedUnit {
    Hollowmere::PopulaceAttribute* record = nullptr;
    REF<pyx_singlebyte::XmlNode> shape;    // its place, BID, dependencies and costs
    REF<pyx_singlebyte::XmlNode> function; // of this place alone; may be empty
    /** Those of the record, in the order by which requests number them. */
    std::vector<REF<pyx_singlebyte::XmlNode>> functions;
};

/** The scene is a file below scene/. A request names the unit by an id with the highest bit set. */
std::optional<PlacedUnit> findPlacedUnit(const std::string& scene, uint32_t unitId);

/** What an element of a map or of a record lets people do; empty for nothing that is known. */
REF<Hollowmere::PopulaceFunctionEffector> makeFunction(pyx_singlebyte::XmlNode& element);

/** The numbers (BID) of all who can be fought there. Empty also when there is no such map. */
std::vector<uint32_t> findBattles(const std::string& scene);

} // namespace peers
