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

/** A greeting that replaces the earlier ones when the hero has completed a quest. */
struct PopulaceGreeting {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

    uint32_t Since = 0; // ID of the quest; 0 for a greeting from the beginning
    LString Text;
};

/** A character or thing that stands on a map and can be talked to. Copies share the functions. */
struct PopulaceAttribute : RoleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t Flags = 0;
    int32_t Classify = 0;
    pyx_singlebyte::XString ActName;        // name of its first action
    LString Talk;                           // the first greeting
    std::vector<PopulaceGreeting> Greeting; // further ones, in the order of their quests
    LString TalkOn;                         // said when the talk goes on after a quest
    std::vector<uint32_t> AcceptMission;    // IDs of the missions that it offers
    std::vector<uint32_t> CompleteMission;  // IDs of the missions that it takes back
    int32_t DoubleGold = 0;
    std::vector<PopulaceNavigate> Navigate;
    int32_t FunctionClassify = 0;
    std::vector<REF<PopulaceFunctionEffector>> Effectors;
};

} // namespace Hollowmere
