#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"
#include "Classes/att/classify.h"

#include <array>
#include <vector>

// The records of everything that fights or is shown as a figure.

namespace Hollowmere {

struct RoleAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    LString Title;
    pyx_singlebyte::XString Action; // the file of the figure's named actions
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
    int32_t Flags = 0; // only monsters have any
};

/** What a new hero is made from: one record for each profession and sex. */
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
    /** A buddy's Level is stored as "Lv"; its attribute "Level" is read and overruled. */
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    uint32_t Cost = 0;
    uint32_t Quality = 0; // also the buddy rank that hiring needs
    uint32_t Vip = 0;
    std::vector<uint32_t> CompleteMission; // IDs, all needed for hiring
    _GUID NeedItem;
    uint32_t RealQuality = 0; // the grade that is shown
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

    uint32_t Layout = 0; // bit n: place n may be taken
    pyx_singlebyte::XString DescPath;
    std::array<BattleData, 10> Intensify;
    _GUID Instead;
};

} // namespace Hollowmere
