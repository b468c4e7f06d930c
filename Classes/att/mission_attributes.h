#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/mission_purpose.h"

#include <array>
#include <utility>
#include <vector>

namespace Hollowmere {

/** When a mission's scripted animation plays. */
enum MissionAnimateType : int32_t {
    MissionAnimate_OnAccept = 0,
    MissionAnimate_BeforeHandIn = 1,
    MissionAnimate_BeforeBattle = 2,
    MissionAnimate_AfterBattle = 3,
};

enum MissionPurposeClassify : int32_t {
    MissionPurpose_Visit = 0,
    MissionPurpose_Kill = 1,
    MissionPurpose_Items = 2,
    MissionPurpose_Talk = 3,
    MissionPurpose_Hire = 4,
    MissionPurpose_Format = 5,
    MissionPurpose_Forge = 6,
    MissionPurpose_Build = 7,
    MissionPurpose_Arena = 8,
    MissionPurpose_Hell = 9,
};

struct MissionAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t TaskClassify = 0; // 0: main line
    uint32_t RequireMinLevel = 0;
    uint32_t RequireMaxLevel = 0; // 0: none
    uint32_t BitRequireProf = 0;  // bit n: profession n; 0: everybody
    uint32_t RequireVipLev = 0;
    LString AcceptDesc;
    LString AcceptAnswer;
    LString UnderwayDesc;
    LString UnderwayAnswer;
    LString CompleteDesc;
    LString CompleteAnswer;
    LString SeenDesc; // said at once when the hero has done it before he was asked
    LString Content;
    std::vector<uint32_t> PreQuest;       // IDs; all of them are required
    std::vector<uint32_t> PreQuestChoose; // IDs; one of them is required
    uint32_t AwardExp = 0;
    uint32_t AwardMoney = 0;
    std::vector<std::pair<_GUID, int32_t>> AwardItems;
    MissionPurposeClassify PurposeType = MissionPurpose_Visit;
    REF<MissionPurpose> Purpose;
    uint32_t PurposeGold = 0; // ingots that complete it at once
    _GUID AcceptNavigate;     // record of the person who offers it
    _GUID CompletedNavigate;  // record of the person who takes it back
    bool HideOnUI = false;
    MissionAnimateType AnimateType = MissionAnimate_OnAccept;
    _GUID guidAnimate;
    MissionAnimateType AnimateType2 = MissionAnimate_OnAccept;
    _GUID guidAnimate2;
};

struct ScreenPoint {
    float x = 0;
    float y = 0;
};

/** A figure in a scripted animation. */
struct MissionAnimate_Role : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    pyx_singlebyte::XString File;
    int32_t Show = 0;
    ScreenPoint Location;
    int32_t Flip = 0;
};

/** One spoken line; Name is the name of the speaker. */
struct MissionAnimateAttribute_SingleTalk : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::vector<MissionAnimate_Role> Roles;
    LString Words;
    pyx_singlebyte::XString Head;
    ScreenPoint Location;
    uint32_t Color = 0;
};

struct MissionAnimateAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::vector<MissionAnimateAttribute_SingleTalk> Talks;
    pyx_singlebyte::XString Scene;
};

struct MissionDaily_SingleAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t ActionType = 0; // 0: no condition
    LString Describe;
    int32_t Num = 0;
};

struct MissionDailyAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    LString Describe;
    std::array<MissionDaily_SingleAttribute, 4> Conditions;
    int32_t Award = 0; // index of the amount in the award record
};

/** The amounts for heroes from level ID * 10 on. */
struct MissionDailyAwardAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::array<int32_t, 7> Award{};
};

} // namespace Hollowmere
