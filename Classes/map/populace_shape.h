#pragma once

#include "Classes/map/action_shape.h"
#include "framework/guid.h"

#include <array>

namespace Hollowmere {

/** The figure of somebody who lives on the map, with what the map tells about them. */
class PopulaceShape : public ActionShape {
public:
    static constexpr uint64_t kClassID = 0x344BE80050F68849;

    uint64_t get_ClassID() const override { return kClassID; }
    /** False for one that is left out of the map. */
    bool SerializeXml(XmlNode& node, int load) override;

    const _GUID& get_idPopulace() const { return populace_; }
    /** Takes the figure and its first action from that record. */
    void set_idPopulace(const _GUID& guid);

    uint32_t BID = 0; // within its scene
    uint32_t DependMission = 0;
    std::array<uint32_t, 3> DependBattle{}; // BIDs
    int32_t HideClassify = 0;
    uint32_t MaxChallenge = 0;
    uint32_t ExpendStamina = 0;

    // For the map's rules of who is shown
    bool Open = false; // its battle was won
    bool MissionAccepted = false;

protected:
    void CopyFrom(const Shape& other) override;

private:
    _GUID populace_{};
};

} // namespace Hollowmere
