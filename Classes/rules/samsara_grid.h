#pragma once

#include "framework/xstring.h"

#include <array>
#include <cstdint>

namespace Hollowmere {

/** The cells of one floor of the samsara tower. */
class SamsaraGrid {
public:
    static constexpr int kColumns = 20, kRows = 8;
    static constexpr int kCellSize = 96; // of map points
    /** Who or what stands on a monster's cell is in the way: it has to be beaten or opened. */
    enum State : uint8_t { kNoCell = 0, kOpen = 1, kMonster = 2, kPassed = 3 };
    /** Bit n of GetMoveableDirection stands for direction n. */
    enum Direction { kUp = 0, kDown = 1, kLeft = 2, kRight = 3, kFloorBack = 5 };
    static constexpr int kWays = 4;

    struct Place {
        int32_t x = 0, y = 0;
        bool operator==(const Place&) const = default;
        /** In the tables of the monsters' lives. */
        uint32_t key() const { return uint32_t(x) | uint32_t(y) << 16; }
    };

    static bool Exists(Place place) {
        return place.x >= 0 && place.x < kColumns && place.y >= 0 && place.y < kRows;
    }
    /** The nearest one to a point of the map. */
    static Place PlaceOf(int32_t x, int32_t y);
    /** Perhaps outside. A direction that is no way leads nowhere. */
    static Place Next(Place from, unsigned direction);

    /** Outside the grid there is no cell. */
    uint8_t StateOf(Place place) const {
        return Exists(place) ? states_[size_t(place.x)][size_t(place.y)] : uint8_t(kNoCell);
    }
    /** The place exists. */
    void SetState(Place place, State state) { states_[size_t(place.x)][size_t(place.y)] = state; }
    /** Forgets what was passed, and who stands there. */
    void Reset();
    /** From the nearest cell. */
    unsigned GetMoveableDirection(int x, int y) const;

    /** Four hexadecimal digits and a comma for each column, two bits for each cell. */
    pyx_singlebyte::XString StateToString() const;
    /** Columns that the text does not reach stay as they are. */
    void StateFromString(const char* text);

private:
    std::array<std::array<uint8_t, kRows>, kColumns> states_{};
};

} // namespace Hollowmere
