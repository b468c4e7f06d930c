#pragma once

#include "Classes/att/goods_drop.h"

#include <array>

// Records of dungeons and activities.

namespace Hollowmere {

struct ZoneAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    LString CopyName;
    pyx_singlebyte::XString CopyImage;
    LString ZoneName;
    pyx_singlebyte::XString ZoneImage;
    uint32_t Mission = 0; // ID of the mission that opens the zone; 0: always open
    int32_t Sort = 0;     // 1, 2, 3, 11, 12, 13, 21... and tenfold for the elite twin
    pyx_singlebyte::XString Scene;
    pyx_singlebyte::XString Assemble; // the resource pack that the scene needs
    int32_t Elite = 0;
};

/** One battle of an activity. */
struct ActivityBattleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

    GoodsDropInstance Drop;
    int32_t Recommend = 0;
    int32_t MonsterLv = 0;
    pyx_singlebyte::XString Icon;
    std::array<_GUID, 10> Formation{};
    int32_t Exp = 0;
    int32_t Money = 0;
    int32_t Soul = 0;
    int32_t Ghosts = 0;
};

struct DinnerAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t MinLevel = 0;
    pyx_singlebyte::XString strScene;
    ItemSaleSetAttribute Exchange;
    std::array<ActivityBattleAttribute, 18> Stages;
};

struct HellroadAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t MinLevel = 0;
    pyx_singlebyte::XString strScene;
    ItemSaleSetAttribute Exchange;
    std::array<ActivityBattleAttribute, 8> Stages;
};

/** The award for the arena ranks from Start to End. */
struct AthleticsAwardAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    int32_t Money = 0;
    int32_t Prestige = 0;
    int32_t Start = 0;
    int32_t End = 0;
    ItemSaleSetAttribute Exchange;
    std::vector<ItemCountDroprate> Items;
    _GUID GuidItemSet;
};

struct GlobalBossAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::array<int32_t, 3> Money{};
    std::array<int32_t, 3> Prestige{};
    std::array<GoodsDropAttribute, 3> Drops;
    std::array<ActivityBattleAttribute, 3> Stages;
};

} // namespace Hollowmere
