#include "Classes/subject/samsara_subject.h"

#include "Classes/att/xml_fields.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

namespace {

using Place = QVSamsaraTower::Place;

constexpr Place kSteps[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};

int32_t sumOf(const std::array<int32_t, 10>& lives) {
    int64_t sum = 0;
    for (const int32_t life : lives) sum += std::max(life, 0);
    return int32_t(std::min<int64_t>(sum, INT32_MAX));
}

Place inside(Place place) {
    return {std::clamp(place.x, 0, QVSamsaraTower::kColumns - 1),
            std::clamp(place.y, 0, QVSamsaraTower::kRows - 1)};
}

} // namespace

Place QVSamsaraTower::PlaceOf(pane::Vec2 point) {
    return inside({int32_t(point.x) / kCellSize, int32_t(point.y) / kCellSize});
}

XString QVSamsaraTower::StateToString() const {
    XString text, word;
    for (const auto& column : Cells) {
        unsigned bits = 0;
        for (size_t y = 0; y < kRows; ++y) bits |= (column[y].state & 3u) << 2 * y;
        word.Format("%04x,", bits);
        text += word;
    }
    return text;
}

void QVSamsaraTower::StateFromString(const char* text) {
    for (auto& column : Cells) {
        if (!*text) return;
        char* end = nullptr;
        const unsigned long bits = strtoul(text, &end, 16);
        text = *end ? end + 1 : end;
        for (size_t y = 0; y < kRows; ++y) column[y].state = bits >> 2 * y & 3;
    }
}

void QVSamsaraTower::Reset() {
    for (auto& column : Cells)
        for (Cell& cell : column)
            if (cell.state != kNoCell) cell.state = kOpen;
}

unsigned QVSamsaraTower::GetMoveableDirection(int x, int y) const {
    const Place from = inside({x, y});
    unsigned directions = 0;
    for (unsigned i = 0; i < std::size(kSteps); ++i)
        if (StateOf({from.x + kSteps[i].x, from.y + kSteps[i].y}) != kNoCell) directions |= 1u << i;
    return directions;
}

void QVSamsaraTower::Init(const std::vector<std::shared_ptr<QVPopulaceUnit>>& units,
                          pane::Vec2 hero) {
    Current = PlaceOf(hero);
    for (const auto& unit : units) {
        const auto* figure = unit ? unit->GetActionShape() : nullptr;
        if (!figure) continue;
        const Place place = PlaceOf(figure->get_Location());
        Cells[size_t(place.x)][size_t(place.y)].unit = unit;
    }
}

int QVSamsaraSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("CT", Floor);
    fields.Pair("Pos", Pos.x, Pos.y);
    fields("MT", kept_);
    if (!load) return 1;
    Tower = std::make_shared<QVSamsaraTower>();
    Tower->StateFromString(node.get_Text());
    readLives(node.FindFirstNode("Life"), lives_);
    readLives(node.FindFirstNode("MaxLife"), mostLives_);
    SamsaraChanged(this, 0);
    return 1;
}

/** Cells that the document does not mention keep theirs. */
void QVSamsaraSubject::readLives(const XmlNode* node, Lives& lives) {
    if (!node) return;
    for (XmlNode* cell : node->Elements()) {
        uint32_t key = 0;
        XmlFields fields(*cell, 1);
        fields("xy", key);
        fields("v", lives[key]);
    }
}

bool QVSamsaraSubject::GetSpecPosNpcLifeAndMaxLife(Place cell, int& life, int& maximum) const {
    life = maximum = 0;
    const uint32_t key = uint32_t(cell.x) | uint32_t(cell.y) << 16;
    const auto now = lives_.find(key), most = mostLives_.find(key);
    if (now == lives_.end() || most == mostLives_.end()) return false;
    life = sumOf(now->second);
    maximum = sumOf(most->second);
    return true;
}

bool QVSamsaraSubject::MoveStep(unsigned direction) {
    if (direction == kFloorBack) return Floor != 0 && Request::SamsaraStep(int(direction));
    if (!Tower || !QVSamsaraTower::Exists(Pos) || direction >= std::size(kSteps)) return false;
    const Place step = kSteps[direction];
    return Tower->StateOf({Pos.x + step.x, Pos.y + step.y}) != QVSamsaraTower::kNoCell &&
           Request::SamsaraStep(int(direction));
}

} // namespace Hollowmere
