#pragma once

#include "Classes/att/Forward.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

/** The allowances that the VIP pages describe. The numbers are used in data files. */
enum VipDescClassify : int32_t {
    VipDesc_MinerTwo = 7,
    VipDesc_MinerThree = 8,
    VipDesc_TreasureRenewal = 11,
    VipDesc_Text = 25,
};

/** What one VIP level grants. FlagN and ValueN are known by their field number only. */
struct VipCapability {
    bool FromCSV(uint32_t field, const pyx_singlebyte::XString& cell);
    /** The amount of one allowance; -1 for a granted flag. */
    int32_t GetValueForDesc(VipDescClassify kind) const;
    pyx_singlebyte::XString GetStrValueForDesc(VipDescClassify kind) const;

    pyx_singlebyte::XString Name;
    int32_t TotalGold = 0; // ingots recharged in all that reach the level
    int32_t HometownExchanges = 0;
    int32_t StaminaPurchases = 0;
    int32_t DinnerResets = 0;
    int32_t ArenaPurchases = 0;
    bool ArenaCooldown = false; // may be ended with ingots
    bool Flag7 = false;
    bool HuntCooldown = false; // the trap may be cleared with ingots
    int32_t FishCatches = 0;
    int32_t Value10 = 0;
    int32_t CemeterySpeedUps = 0;
    bool Flag12 = false;
    bool MagicStarByGold = false;
    bool MagicRankByGold = false;
    bool QueueSpeedUp = false;
    bool SecondQueue = false;
    bool Flag17 = false;
    int32_t HighestMiner = 0; // that may be hired with ingots
    int32_t IdleExpHours = 0;
    int32_t Value20 = 0;
    int32_t ExtraGatherings = 0;
    int32_t MaxStamina = 0;
    int32_t LifeSoulPulls = 0;
    int32_t Value48 = 0;
    int32_t LifeSoulSwitchLevel = 0; // hero level that may switch its animation, 0: never
    int32_t Value56 = 0;
    int32_t MineBombings = 0;
    std::array<_GUID, 6> Gifts;
    pyx_singlebyte::XString DescText;
    pyx_singlebyte::XString ClosingText;
    bool CropRefresh = false;
    bool Flag24 = false;
    bool ShopRefresh = false;
    bool Flag26 = false;
    bool DirectCooking = false;
    std::array<bool, 13> Flags28{}; // fields 28 to 40
    bool HigherTraining = false;
    bool FightSkip = false;
    bool Flag53 = false;
    bool FightSpeedUp = false;
};

struct VipCapabilityDesc {
    bool FromCSV(uint32_t field, const pyx_singlebyte::XString& cell);

    int32_t Kind = 0; // a VipDescClassify
    pyx_singlebyte::XString Format;
    pyx_singlebyte::XString Text2;
};

} // namespace Hollowmere
