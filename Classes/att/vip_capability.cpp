/*
 * Fills the allowances of VIP levels and their descriptions from CSV cells, and looks up single
 * allowances by number. FromCSV maps a column number to a member, one cell per call;
 * GetValueForDesc maps an allowance's number to its value, and GetStrValueForDesc covers the one
 * that is a text.
 */
#include "Classes/att/vip_capability.h"

#include "Classes/att/csv_cells.h"

namespace Hollowmere {

// The position in the list is the column number, counted from 0: Name is column 0, f[0] is 28,
// Gifts[0] is 41 and MineBombings is 57. A member inserted in the middle shifts all later columns.
bool VipCapability::FromCSV(uint32_t field, const pyx_singlebyte::XString& cell) {
    auto& f = Flags28;
    return ReadCell(
        field, cell, Translated{Name}, TotalGold, HometownExchanges, StaminaPurchases, DinnerResets,
        ArenaPurchases, ArenaCooldown, Flag7, HuntCooldown, FishCatches, Value10, CemeterySpeedUps,
        Flag12, MagicStarByGold, MagicRankByGold, QueueSpeedUp, SecondQueue, Flag17, HighestMiner,
        IdleExpHours, Value20, ExtraGatherings, MaxStamina, CropRefresh, Flag24, ShopRefresh,
        Flag26, DirectCooking, f[0], f[1], f[2], f[3], f[4], f[5], f[6], f[7], f[8], f[9], f[10],
        f[11], f[12], Gifts[0], Gifts[1], Gifts[2], Gifts[3], Gifts[4], Gifts[5], LifeSoulPulls,
        Value48, HigherTraining, LifeSoulSwitchLevel, FightSkip, Translated{DescText}, Flag53,
        FightSpeedUp, Translated{ClosingText}, Value56, MineBombings);
}

int32_t VipCapability::GetValueForDesc(VipDescClassify kind) const {
    const auto granted = [](bool flag) { return flag ? -1 : 0; };
    // The index is the VipDescClassify number, so entries must keep their places. A flag outside
    // granted counts as 1, as SecondQueue does at 3, while a set ShopRefresh gives -1 at 11.
    const int32_t values[] = {
        HometownExchanges,
        StaminaPurchases,
        ArenaPurchases,
        SecondQueue,
        Value20,
        DinnerResets,
        CemeterySpeedUps,
        HighestMiner == 2,
        HighestMiner == 3,
        IdleExpHours,
        FishCatches,
        granted(ShopRefresh),
        MaxStamina,
        granted(Flags28[33 - 28]),
        granted(CropRefresh),
        QueueSpeedUp,
        MagicStarByGold,
        granted(DirectCooking),
        ExtraGatherings,
        0,
        LifeSoulPulls,
        Value48,
        granted(HigherTraining),
        LifeSoulSwitchLevel,
        granted(FightSkip),
        0, // this field is a text
        granted(FightSpeedUp),
        granted(Flag53),
        Value56,
        MineBombings,
    };
    // The table has 30 entries, so a kind of 30 or -1 yields 0.
    return kind >= 0 && size_t(kind) < std::size(values) ? values[kind] : 0;
}

pyx_singlebyte::XString VipCapability::GetStrValueForDesc(VipDescClassify kind) const {
    return kind == VipDesc_Text ? DescText : pyx_singlebyte::XString();
}

bool VipCapabilityDesc::FromCSV(uint32_t field, const pyx_singlebyte::XString& cell) {
    return ReadCell(field, cell, Kind, Translated{Format}, Picture);
}

} // namespace Hollowmere
