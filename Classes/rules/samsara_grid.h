#pragma once

#include "framework/xstring.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Hollowmere {

/** The cells of a floor of the samsara tower. */
class SamsaraGrid {
public:
    static constexpr int kColumns = 20, kRows = 8;
    static constexpr int kCellSize = 96; // in map points
    /** A monster or chest blocks its cell until it is beaten or opened. */
    enum State : uint8_t { kNoCell = 0, kOpen = 1, kMonster = 2, kPassed = 3 };
    /** Bit n of GetMoveableDirection stands for direction n. */
    enum Direction { kUp = 0, kDown = 1, kLeft = 2, kRight = 3, kFloorBack = 5 };
    static constexpr int kWays = 4;

    struct Place {
        int32_t x = 0, y = 0;
        bool operator==(const Place&) const = default;
        /** The key in the tables of the monsters' lives. */
        uint32_t key() const { return uint32_t(x) | uint32_t(y) << 16; }
    };

    static bool Exists(Place place) {
        return place.x >= 0 && place.x < kColumns && place.y >= 0 && place.y < kRows;
    }
    /** The cell nearest to a point of the map. */
    static Place PlaceOf(int32_t x, int32_t y);
    /** The neighbour, which may be outside the grid. An invalid direction always leads outside. */
    static Place Next(Place from, unsigned direction);

    /** Places outside the grid return kNoCell. */
    uint8_t StateOf(Place place) const {
        return Exists(place) ? states_[size_t(place.x)][size_t(place.y)] : uint8_t(kNoCell);
    }
    /** The place must exist. */
    void SetState(Place place, State state) { states_[size_t(place.x)][size_t(place.y)] = state; }
    /** Opens all existing cells. */
    void Reset();
    /** The possible directions from the cell nearest to the point. */
    unsigned GetMoveableDirection(int x, int y) const;
    /** The directions of the steps to the nearest monster or chest; empty without any. The cells on
     *  the way are free, because whoever stood there would be nearer. */
    std::vector<unsigned> WayToMonster(Place from) const;

    /** Each column becomes four hexadecimal digits and a comma, with two bits for each cell. */
    pyx_singlebyte::XString StateToString() const;
    /** Columns that the text does not contain are unchanged. */
    void StateFromString(const char* text);

private:
    std::array<std::array<uint8_t, kRows>, kColumns> states_{};
};

} // namespace Hollowmere
