/*
 * Keeps the state of each cell of a tower floor, finds neighbours and the way to the nearest
 * monster, and turns the states into text and back. States are stored by column, then row. Steps
 * may lead off the grid, because StateOf reports such places as kNoCell.
 */
#include "Classes/rules/samsara_grid.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using Place = SamsaraGrid::Place;

static Place inside(Place place) {
    return {std::clamp(place.x, 0, SamsaraGrid::kColumns - 1),
            std::clamp(place.y, 0, SamsaraGrid::kRows - 1)};
}

Place SamsaraGrid::PlaceOf(int32_t x, int32_t y) {
    // Point (200, 800) gives column 2 and row 8, which is clamped to 7.
    return inside({x / kCellSize, y / kCellSize});
}

Place SamsaraGrid::Next(Place from, unsigned direction) {
    // The order must match Direction, whose values index this table; up means a greater y.
    constexpr Place kSteps[kWays] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    if (direction >= kWays || !Exists(from)) return {-1, -1};
    return {from.x + kSteps[direction].x, from.y + kSteps[direction].y};
}

void SamsaraGrid::Reset() {
    for (auto& column : states_)
        for (uint8_t& state : column)
            if (state != kNoCell) state = kOpen;
}

unsigned SamsaraGrid::GetMoveableDirection(int x, int y) const {
    const Place from = inside({x, y});
    unsigned directions = 0;
    // Cells with monsters count as possible too. In the corner (0, 0) of a full grid, up and right
    // give 1 | 8 = 9.
    for (unsigned direction = 0; direction < kWays; ++direction)
        if (StateOf(Next(from, direction)) != kNoCell) directions |= 1u << direction;
    return directions;
}

std::vector<unsigned> SamsaraGrid::WayToMonster(Place from) const {
    Place way;
    int least = kColumns + kRows;
    for (int x = 0; x < kColumns; ++x)
        for (int y = 0; y < kRows; ++y) {
            const int steps = std::abs(x - from.x) + std::abs(y - from.y);
            // Of equally near cells the first one found stays, that is the one with the lowest x,
            // then the lowest y.
            if (StateOf({x, y}) != kMonster || steps >= least) continue;
            least = steps;
            way = {x - from.x, y - from.y};
        }
    // Sideways steps come first: from (3, 2) to (1, 3) the way is left, left, up.
    std::vector<unsigned> steps(size_t(std::abs(way.x)), way.x < 0 ? kLeft : kRight);
    steps.insert(steps.end(), size_t(std::abs(way.y)), way.y < 0 ? kDown : kUp);
    return steps;
}

pyx_singlebyte::XString SamsaraGrid::StateToString() const {
    pyx_singlebyte::XString text, word;
    for (const auto& column : states_) {
        unsigned bits = 0;
        // Row y takes bits 2y and 2y + 1, so kOpen in row 0 and kMonster in row 1 give 1 | 8,
        // written as "0009,".
        for (size_t y = 0; y < kRows; ++y) bits |= (column[y] & 3u) << 2 * y;
        word.Format("%04x,", bits);
        text += word;
    }
    return text;
}

void SamsaraGrid::StateFromString(const char* text) {
    for (auto& column : states_) {
        if (!*text) return;
        char* end = nullptr;
        const unsigned long bits = strtoul(text, &end, 16);
        // Skips the comma, but never steps past the terminating zero.
        text = *end ? end + 1 : end;
        for (size_t y = 0; y < kRows; ++y) column[y] = bits >> 2 * y & 3;
    }
}

} // namespace Hollowmere
