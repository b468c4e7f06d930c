#pragma once

#include "Classes/rules/samsara_grid.h"
#include "Classes/subject/subject.h"
#include "engine/geometry.h"
#include "framework/delegate.h"

#include <array>
#include <map>

namespace Hollowmere {

/** One floor of the samsara tower: a grid over its map, and who stands on it. */
class QVSamsaraTower : public SamsaraGrid {
public:
    using Units = std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>>;

    /** Puts the units of the floor's map on their cells. */
    void Init(const Units& units, pane::Vec2 hero);
    /** Empty where nobody is, and outside. */
    std::shared_ptr<QVPopulaceUnit> UnitAt(Place place) const;

    Place Current;

private:
    std::array<std::array<std::shared_ptr<QVPopulaceUnit>, kRows>, kColumns> units_;
};

/** The hero's way through the samsara tower. The server answers each step with a new document. */
class QVSamsaraSubject : public QVSubject {
public:
    using Place = SamsaraGrid::Place;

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
    using Lives = std::map<uint32_t, std::array<int32_t, 10>>; // by the key of the cell
    static void readLives(const XmlNode* node, Lives& lives);

    uint32_t kept_ = 0; // only kept for the server
    Lives lives_, mostLives_;
};

} // namespace Hollowmere
