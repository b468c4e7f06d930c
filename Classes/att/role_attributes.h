#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"
#include "Classes/att/classify.h"

#include <array>
#include <vector>

// Records of all units that fight or are shown as a figure.

namespace Hollowmere {

struct RoleAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    LString Title;
    pyx_singlebyte::XString Action; // file with the named actions of the figure
    pyx_singlebyte::XString HeadIcon;
    pyx_singlebyte::XString MainHeadIcon;
    ProfessionClassify Profession = Profession_None;
    int32_t Level = 0;
    LString Info;
};

struct BattleAttribute : RoleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    _GUID SkillId;
    BattleData BD;
    int32_t AtkDuration = 0;  // ms
    int32_t AtkStartTime = 0; // ms
    pyx_singlebyte::XString HeadIcon_ActionBar;
    int32_t LifeIncrementOfLevel = 0;
    int32_t Flags = 0; // used by monsters only
};

/** The record from which a new hero is created: one for each profession and sex. */
struct HeroAttribute : BattleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    SexualityClassify Sex{};
    LString ProfessionSexDesc;
    pyx_singlebyte::XString ProfessionSexIcon;
    pyx_singlebyte::XString ProfessionSexImage;
    int32_t Money = 0;
    int32_t Gold = 0;
    pyx_singlebyte::XString Scene;
    std::array<int32_t, 2> Location{};
    int32_t Backpack = 0;      // slots
    int32_t GhostSoulPack = 0; // slots
    std::vector<_GUID> Formats;
    std::vector<_GUID> Goods;
};

struct BuddyAttribute : BattleAttribute {
    /** The level of a buddy is stored as "Lv"; an attribute "Level" is ignored. */
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    uint32_t Cost = 0;
    uint32_t Quality = 0; // also the buddy rank required for hiring
    uint32_t Vip = 0;
    std::vector<uint32_t> CompleteMission; // IDs; all of them are required for hiring
    _GUID NeedItem;
    uint32_t RealQuality = 0; // the grade shown to the player
    std::vector<_GUID> Goods;
    int32_t ShowType = 0; // 0: offered for hire
    _GUID RefPopulace;
};

struct BattleNpcAttribute : BattleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t Classify = 0;
    std::vector<_GUID> RefPopulace;
};

struct FormationIntensifyAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    uint32_t Layout = 0; // bit n: slot n may be used
    pyx_singlebyte::XString DescPath;
    std::array<BattleData, 10> Intensify;
    _GUID Instead;
};

} // namespace Hollowmere
