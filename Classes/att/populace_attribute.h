#pragma once

#include "Classes/att/populace_function_effector.h"
#include "Classes/att/role_attributes.h"

namespace Hollowmere {

/** The place of a character on a map. */
struct PopulaceNavigate {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

    pyx_singlebyte::XString Scene;
    std::array<int32_t, 2> Location{};
};

/** A character or thing that stands on a map and can be talked to. Copies share the functions. */
struct PopulaceAttribute : RoleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t Flags = 0;
    int32_t Classify = 0;
    pyx_singlebyte::XString ActName; // name of its first action
    LString Talk;
    std::vector<uint32_t> AcceptMission;   // IDs of the missions that it offers
    std::vector<uint32_t> CompleteMission; // IDs of the missions that it takes back
    int32_t DoubleGold = 0;
    std::vector<PopulaceNavigate> Navigate;
    int32_t FunctionClassify = 0;
    std::vector<REF<PopulaceFunctionEffector>> Effectors;
};

} // namespace Hollowmere
