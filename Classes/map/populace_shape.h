#pragma once

#include "Classes/map/action_shape.h"
#include "framework/guid.h"

#include <array>

namespace Hollowmere {

/** The figure of a character on the map, with the data that the map's file has about it. */
class PopulaceShape : public ActionShape {
public:
    static constexpr uint64_t kClassID = 0x344BE80050F68849;

    uint64_t get_ClassID() const override { return kClassID; }
    /** Returns false when the character is left out of the map. */
    bool SerializeXml(XmlNode& node, int load) override;

    const _GUID& get_idPopulace() const { return populace_; }
    /** Takes the figure and its first action from that record. */
    void set_idPopulace(const _GUID& guid);

    uint32_t BID = 0; // unique within its scene
    uint32_t DependMission = 0;
    std::array<uint32_t, 3> DependBattle{}; // BIDs of the battles that must be won first
    int32_t HideClassify = 0;
    uint32_t MaxChallenge = 0;
    uint32_t ExpendStamina = 0;

    // Used by the map to decide which characters are visible
    bool Open = false; // its battle was won
    bool MissionAccepted = false;

protected:
    void CopyFrom(const Shape& other) override;

private:
    _GUID populace_{};
};

} // namespace Hollowmere
