#pragma once

#include "Classes/rules/samsara_grid.h"
#include "Classes/subject/subject.h"
#include "engine/geometry.h"
#include "framework/delegate.h"

#include <array>
#include <map>

namespace Hollowmere {

/** One floor of the samsara tower: the grid over its map, and the units on it. */
class QVSamsaraTower : public SamsaraGrid {
public:
    using Units = std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>>;

    /** Assigns the units of the floor's map to their cells. */
    void Init(const Units& units, pane::Vec2 hero);
    /** Empty for a cell without a unit, and outside the grid. */
    std::shared_ptr<QVPopulaceUnit> UnitAt(Place place) const;

    Place Current;

private:
    std::array<std::array<std::shared_ptr<QVPopulaceUnit>, kRows>, kColumns> units_;
};

/** The hero's progress in the samsara tower. The server answers each step with a new document. */
class QVSamsaraSubject : public QVSubject {
public:
    using Place = SamsaraGrid::Place;

    PYX::MultDelegate<void(QVSamsaraSubject*, int event)> SamsaraChanged; // `event` is always 0

    const char* get_SubjectName() const override { return "Samsara"; }
    int SerializeXml(XmlNode& node, int load) override;

    /** The sum for all monsters on the cell. False, with zeros, when there are none. */
    bool GetSpecPosNpcLifeAndMaxLife(Place cell, int& life, int& maximum) const;
    /** Requests a step. Returns false when the way is closed. */
    bool MoveStep(unsigned direction);

    uint32_t Floor = 0; // counted from 0
    Place Pos;
    std::shared_ptr<QVSamsaraTower> Tower; // empty before the first document

private:
    using Lives = std::map<uint32_t, std::array<int32_t, 10>>; // indexed by the key of the cell
    static void readLives(const XmlNode* node, Lives& lives);

    uint32_t kept_ = 0; // stored for the server, not used here
    Lives lives_, mostLives_;
};

} // namespace Hollowmere
