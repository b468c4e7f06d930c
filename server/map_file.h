#pragma once

#include "Classes/att/populace_attribute.h"
#include "framework/xml_document.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace peers {

class Hero;
class World;
struct Reached;
enum class Distance;

/** A character or thing that a map's file places: a shopkeeper, a gate, a monster. */
struct PlacedUnit {
    int32_t number(const char* field) const; // An attribute of its placement; 0 when it is missing.

    /** Retained, because a client in the same process may load the tables again. */
    REF<Hollowmere::PopulaceAttribute> record;
    int32_t x = 0, y = 0;
    REF<pyx_singlebyte::XmlNode> shape;    // placement: position, BID, dependencies and costs
    REF<pyx_singlebyte::XmlNode> function; // function of this placement only; may be null
    /** The functions of the record, in the order of their index in requests. */
    std::vector<REF<pyx_singlebyte::XmlNode>> functions;
};

/** The contents of a map's file. World::findMap reads each file once.
 *
 * Requests name a unit by its number (BID) with the highest bit set. Features must look it up with
 * `reach`, which also checks whether the hero can be there. */
class MapFile {
public:
    /** Reads a path below scene/, by its exact name. Null when there is no such file. */
    static std::unique_ptr<MapFile> read(const std::string& name);

    bool canStand(int32_t x, int32_t y) const;
    /** The id of the unit in packets. */
    static uint32_t unitOf(uint32_t number) { return number | kPlacedByFile; }
    bool has(uint32_t unitId) const { return find(unitId) != nullptr; }
    /** Position of arriving heroes. */
    int32_t bornX = 0, bornY = 0;
    bool isTown = false;
    /** Places beside the characters, where others can stand without covering anybody. */
    std::vector<std::pair<int32_t, int32_t>> placesBesideUnits() const;
    /** The numbers of all units that can be fought. */
    const std::vector<uint32_t>& battles() const { return battles_; }

private:
    friend Reached reach(World& world, const Hero& hero, const std::string& scene, uint32_t unitId,
                         Distance needed);
    friend class Dungeons; // for the battles that were won
    friend class Fights;   // for the opponents
    friend class Samsara;  // for the units on a floor of the tower

    static constexpr uint32_t kPlacedByFile = 0x80000000;

    const PlacedUnit* find(uint32_t unitId) const;
    void readGround(const pyx_singlebyte::XmlNode& mask);
    bool isOpen(int32_t column, int32_t row) const;

    std::map<uint32_t, PlacedUnit> units_; // by number
    std::vector<int32_t> bystanders_;      // where figures stand that have no function
    std::vector<uint32_t> battles_;
    int32_t width_ = 0, height_ = 0;
    int32_t columns_ = 0, rows_ = 0; // size in tiles; a set bit means a blocked tile
    std::vector<uint32_t> blocked_;
};

} // namespace peers
