/*
 * Keeps the state of a tower of floors and cells: the hero's place, the units on the cells and
 * their lives. SerializeXml builds a new tower from the document and raises SamsaraChanged; Init
 * then enters the units of the map into the tower by their location. MoveStep only asks the server
 * for a step and leaves Pos unchanged.
 */
#include "Classes/subject/samsara_subject.h"

#include "Classes/application/hold_player.h"
#include "Classes/att/xml_fields.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>

namespace Hollowmere {

static int32_t sumOf(const std::array<int32_t, 10>& lives) {
    int64_t sum = 0;
    // Negative lives count as zero. The sum is made in 64 bits and capped: two lives of
    // 2,000,000,000 give 2,147,483,647 and don't wrap.
    for (const int32_t life : lives) sum += std::max(life, 0);
    return int32_t(std::min<int64_t>(sum, INT32_MAX));
}

void QVSamsaraTower::Init(const Units& units, pane::Vec2 hero) {
    Current = PlaceOf(int32_t(hero.x), int32_t(hero.y));
    for (const auto& [id, unit] : units) {
        const auto* figure = unit ? unit->GetActionShape() : nullptr;
        // Without a figure the unit has no location to derive a cell from.
        if (!figure) continue;
        const pane::Vec2 location = figure->get_Location();
        const Place place = PlaceOf(int32_t(location.x), int32_t(location.y));
        units_[size_t(place.x)][size_t(place.y)] = unit;
    }
}

std::shared_ptr<QVPopulaceUnit> QVSamsaraTower::UnitAt(Place place) const {
    return Exists(place) ? units_[size_t(place.x)][size_t(place.y)] : nullptr;
}

int QVSamsaraSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("CT", Floor);
    fields.Pair("Pos", Pos.x, Pos.y);
    fields("MT", kept_);
    if (!load) return 1;
    // Each load replaces the tower, so units entered by an earlier Init are gone from it.
    Tower = std::make_shared<QVSamsaraTower>();
    Tower->StateFromString(node.get_Text());
    readLives(node.FindFirstNode("Life"), lives_);
    readLives(node.FindFirstNode("MaxLife"), mostLives_);
    SamsaraChanged(this, 0);
    return 1;
}

/** Cells that the document does not contain keep their values. */
void QVSamsaraSubject::readLives(const XmlNode* node, Lives& lives) {
    if (!node) return;
    for (XmlNode* cell : node->Elements()) {
        uint32_t key = 0;
        XmlFields fields(*cell, 1);
        fields("xy", key);
        // Creates the entry if the cell is new.
        fields("v", lives[key]);
    }
}

bool QVSamsaraSubject::GetSpecPosNpcLifeAndMaxLife(Place cell, int& life, int& maximum) const {
    life = maximum = 0;
    const auto now = lives_.find(cell.key()), most = mostLives_.find(cell.key());
    // A cell needs an entry in both maps; otherwise both results stay zero.
    if (now == lives_.end() || most == mostLives_.end()) return false;
    life = sumOf(now->second);
    maximum = sumOf(most->second);
    return true;
}

bool QVSamsaraSubject::MoveStep(unsigned direction) {
    // The way back to another floor isn't a step on the grid, so it depends on the floor alone.
    // Any other direction needs a loaded tower and a cell to step on.
    const bool open =
        direction == SamsaraGrid::kFloorBack
            ? Floor != 0
            : Tower && Tower->StateOf(SamsaraGrid::Next(Pos, direction)) != SamsaraGrid::kNoCell;
    return open && holdPlayer(Request::SamsaraStep(int(direction)));
}

} // namespace Hollowmere
