/*
 * Loads a map's scene file and answers where figures can stand and which units the file has
 * placed. MapFile::read fills the ground mask, the units by number, the battles and the
 * bystanders; the other methods then work on these without touching the file again. Positions are
 * in map units, while the mask counts tiles, and canStand converts between the two.
 */
#include "server/map_file.h"

#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "framework/base64.h"
#include "framework/data_file.h"
#include "framework/xml_values.h"
#include "server/records.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;

namespace peers {

namespace {

/** Rejects other spellings of the name, because heroes would get separate progress for each. */
bool isName(const std::string& name) {
    // "Town.scene" fails because of its capital letter. A slash fails too, so a name cannot lead
    // into another folder.
    return name.ends_with(".scene") && std::all_of(name.begin(), name.end(), [](char letter) {
               return (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9') ||
                      letter == '-' || letter == '_' || letter == '.';
           });
}

// Base 0 accepts decimal and hexadecimal: "16" and "0x10" both give 16. A leading zero means
// octal, so "010" gives 8.
uint32_t numberIn(const XmlNode& node, const char* field) {
    return uint32_t(strtoul(node.FindAttribValue(field), nullptr, 0));
}

bool isBattle(const XmlNode& function) {
    // Compares 64 bits; numberIn would cut the ID to 32.
    return strtoull(function.FindAttribValue("ID"), nullptr, 0) ==
           PopulaceFunction_Battle_Effector::kClassID;
}

// Children other than "Effector" are skipped and do not count for the index. An unknown Guid gives
// an empty list.
std::vector<REF<XmlNode>> functionsOf(const PopulaceAttribute& record, const XmlNode& table) {
    std::vector<REF<XmlNode>> functions;
    for (const REF<XmlNode>& item : table.get_Children()) {
        if (!(_String2Guid(item->FindAttribValue("Guid").c_str()) == record.Guid)) continue;
        for (const REF<XmlNode>& part : item->get_Children())
            if (part->get_Name() == "Effector") functions.push_back(part);
    }
    return functions;
}

} // namespace

// Negative numbers survive the detour through unsigned: "-5" becomes 0xFFFFFFFB and then -5 again.
int32_t PlacedUnit::number(const char* field) const {
    return int32_t(numberIn(*shape, field));
}

std::unique_ptr<MapFile> MapFile::read(const std::string& name) {
    pyx_singlebyte::XmlParse document, populace;
    // Clients send these names, so a missing file is not logged.
    if (!isName(name) || !LoadXmlFromFile(document, ("scene/" + name).c_str(), false, true))
        return nullptr;
    // Parsed only after the scene was found, so that a wrong name from a client does not cost the
    // reading of this table.
    LoadXmlFromFile(populace, "db/populaceattribute.xml", true, true);
    auto map = std::make_unique<MapFile>();
    // "2000;600" gives width 2000 and height 600. If the text does not match, the zeros from the
    // class remain.
    sscanf(document.FindAttribValue("Size"), "%d;%d", &map->width_, &map->height_);
    sscanf(document.FindAttribValue("BornLocation"), "%d;%d", &map->bornX, &map->bornY);
    constexpr uint32_t kTown = 1;
    map->isTown = numberIn(document, "Classify") == kTown;
    for (const REF<XmlNode>& layer : document.get_Children()) {
        // If several layers have a usable mask, the last one replaces the others.
        if (const XmlNode* mask = layer->FindFirstNode("walktile")) map->readGround(*mask);
        for (const REF<XmlNode>& shape : layer->get_Children()) {
            PlacedUnit unit;
            unit.record = REF<PopulaceAttribute>::share(
                theAtt.Find<PopulaceAttribute>(_String2Guid(shape->FindAttribValue("Populace"))));
            sscanf(shape->FindAttribValue("Location"), "%d;%d", &unit.x, &unit.y);
            // This comes before the check of the record, because a figure without one still takes
            // up room in placesBesideUnits.
            if (!shape->FindAttribValue("ActName").IsEmpty()) map->bystanders_.push_back(unit.x);
            if (!unit.record) continue;
            unit.shape = shape;
            if (XmlNode* function = shape->FindFirstNode("Effector"))
                unit.function = REF<XmlNode>(new XmlNode(*function));
            unit.functions = functionsOf(*unit.record, populace);
            const uint32_t number = numberIn(*shape, "BID");
            // Must precede the emplace below, which moves the unit away. For a repeated number,
            // emplace keeps the first unit.
            if (unit.function && isBattle(*unit.function)) map->battles_.push_back(number);
            map->units_.emplace(number, std::move(unit));
        }
    }
    return map;
}

std::vector<std::pair<int32_t, int32_t>> MapFile::placesBesideUnits() const {
    constexpr int32_t kAside = 130, kRoom = 110; // more than the width of a figure
    constexpr int32_t kBefore = 50;              // keeps names below the signs of the houses
    std::vector<std::pair<int32_t, int32_t>> places;
    // Compares x alone, also with the places chosen so far, so the result depends on the order of
    // the units' numbers.
    const auto isFree = [&](int32_t x) {
        const auto isNear = [x](int32_t other) { return std::abs(other - x) < kRoom; };
        return !isNear(bornX) &&
               std::ranges::none_of(units_, isNear, [](auto& unit) { return unit.second.x; }) &&
               std::ranges::none_of(bystanders_, isNear) &&
               std::ranges::none_of(places, isNear, [](auto& place) { return place.first; });
    };
    // kAside exceeds kRoom, so a unit does not block its own sides. Units at 1000 and 1200 offer
    // 870, 1130, 1070 and 1330; 1130 and 1070 are dropped, each being 70 from the other unit.
    for (const auto& [number, unit] : units_)
        for (const int32_t x : {unit.x - kAside, unit.x + kAside}) {
            const int32_t before = unit.y - kBefore, y = canStand(x, before) ? before : unit.y;
            if (isFree(x) && canStand(x, y)) places.emplace_back(x, y);
        }
    return places;
}

const PlacedUnit* MapFile::find(uint32_t unitId) const {
    // Unit 12 has the id 0x8000000C. A plain 12 lacks the highest bit and finds nothing, even if
    // the map has a unit 12.
    const auto found = units_.find(unitId & ~kPlacedByFile);
    return unitId & kPlacedByFile && found != units_.end() ? &found->second : nullptr;
}

void MapFile::readGround(const XmlNode& mask) {
    constexpr uint32_t kMostOnASide = 1024;
    const uint32_t columns = numberIn(mask, "Width"), rows = numberIn(mask, "Height");
    VBase64Coder coder;
    coder.Decode(mask.get_Text().c_str(), uint32_t(mask.get_Text().GetLength()));
    // The sides are checked first, so that their product cannot overflow. A grid of 100 by 50
    // tiles needs 157 words, or 628 bytes. A mask that is too short is ignored.
    if (columns > kMostOnASide || rows > kMostOnASide ||
        coder.DecodedLength() < (columns * rows + 31) / 32 * sizeof(uint32_t))
        return;
    columns_ = int32_t(columns);
    rows_ = int32_t(rows);
    blocked_.resize((columns * rows + 31) / 32);
    memcpy(blocked_.data(), coder.DecodedMessage(), blocked_.size() * sizeof(uint32_t));
}

bool MapFile::isOpen(int32_t column, int32_t row) const {
    if (column < 0 || row < 0 || column >= columns_ || row >= rows_) return false;
    // Tiles are numbered row by row. With 100 columns, column 5 in row 2 is tile 205: word 6, bit
    // 13.
    const auto tile = uint32_t(column + row * columns_);
    return !(blocked_[tile / 32] >> tile % 32 & 1);
}

/** A path may end on the edge of an open tile, and its points are rounded to integers. */
bool MapFile::canStand(int32_t x, int32_t y) const {
    if (x < 0 || y < 0 || x > width_ || y > height_) return false;
    // Without a mask, every point within the map's size counts as ground.
    if (blocked_.empty()) return true;
    // The product is computed in 64 bits against overflow, and max prevents a division by zero.
    // With width 2000 and 100 columns, x 999 is in column 49. At x 2000 the column is 100, outside
    // the grid, but the neighbour 99 is still tried below.
    const auto column = int32_t(int64_t(x) * columns_ / std::max(width_, 1));
    const auto row = int32_t(int64_t(y) * rows_ / std::max(height_, 1));
    for (const int32_t across : {-1, 0, 1})
        for (const int32_t up : {-1, 0, 1})
            if (isOpen(column + across, row + up)) return true;
    return false;
}

} // namespace peers
