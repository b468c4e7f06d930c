#pragma once

#include "Classes/subject/subject.h"
#include "engine/geometry.h"
#include "framework/delegate.h"

#include <array>
#include <map>

namespace Hollowmere {

/** One floor of the samsara tower, a grid over its map. */
class QVSamsaraTower {
public:
    static constexpr int kColumns = 20, kRows = 8;
    static constexpr int kCellSize = 96; // of map points
    enum State : uint8_t { kNoCell = 0, kOpen = 1, kMonster = 2, kPassed = 3 };
    struct Cell {
        uint8_t state = kNoCell;
        std::shared_ptr<QVPopulaceUnit> unit; // who stands there
    };
    struct Place {
        int32_t x = 0, y = 0;
        bool operator==(const Place&) const = default;
    };

    static bool Exists(Place place) {
        return place.x >= 0 && place.x < kColumns && place.y >= 0 && place.y < kRows;
    }
    /** Outside the grid there is no cell. */
    uint8_t StateOf(Place place) const {
        return Exists(place) ? Cells[size_t(place.x)][size_t(place.y)].state : uint8_t(kNoCell);
    }
    /** The nearest cell to a point of the map. */
    static Place PlaceOf(pane::Vec2 point);

    /** Four hexadecimal digits and a comma for each column, two bits for each cell. */
    XString StateToString() const;
    /** Columns that the text does not reach stay as they are. */
    void StateFromString(const char* text);
    /** Forgets what was passed. */
    void Reset();
    /** Bit n: QVSamsaraSubject::Direction n leads to a cell. */
    unsigned GetMoveableDirection(int x, int y) const;
    /** Puts the units of the floor's map on their cells. */
    void Init(const std::vector<std::shared_ptr<QVPopulaceUnit>>& units, pane::Vec2 hero);

    Place Current;
    std::array<std::array<Cell, kRows>, kColumns> Cells;
};

/** The hero's way through the samsara tower. The server answers each step with a new document. */
class QVSamsaraSubject : public QVSubject {
public:
    enum Direction { kDown = 0, kUp = 1, kLeft = 2, kRight = 3, kFloorBack = 5 };
    using Place = QVSamsaraTower::Place;

    PYX::MultDelegate<void(QVSamsaraSubject*, int event)> SamsaraChanged; // always 0

    const char* get_SubjectName() const override { return "Samsara"; }
    int SerializeXml(XmlNode& node, int load) override;

    /** Of all monsters on the cell. False, and zeros, where there are none. */
    bool GetSpecPosNpcLifeAndMaxLife(Place cell, int& life, int& maximum) const;
    /** Asks for it. False for a way that is closed. */
    bool MoveStep(unsigned direction);

    uint32_t Floor = 0; // from 0
    Place Pos;
    std::shared_ptr<QVSamsaraTower> Tower; // empty before the first document

private:
    using Lives = std::map<uint32_t, std::array<int32_t, 10>>; // by x | y << 16
    static void readLives(const XmlNode* node, Lives& lives);

    uint32_t kept_ = 0; // only kept for the server
    Lives lives_, mostLives_;
};

} // namespace Hollowmere
