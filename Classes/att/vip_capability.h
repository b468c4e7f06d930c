#pragma once

#include "Classes/att/Forward.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

/** The allowances on the VIP pages. Data files use these numbers. */
enum VipDescClassify : int32_t {
    VipDesc_MinerTwo = 7,
    VipDesc_MinerThree = 8,
    VipDesc_TreasureRenewal = 11,
    VipDesc_Text = 25,
};

/** The allowances of one VIP level. The meaning of FlagN and ValueN is unknown. */
struct VipCapability {
    bool FromCSV(uint32_t field, const pyx_singlebyte::XString& cell);
    /** The value of an allowance; -1 for a flag that is set. */
    int32_t GetValueForDesc(VipDescClassify kind) const;
    pyx_singlebyte::XString GetStrValueForDesc(VipDescClassify kind) const;

    pyx_singlebyte::XString Name;
    int32_t TotalGold = 0; // total of recharged ingots that reaches the level
    int32_t HometownExchanges = 0;
    int32_t StaminaPurchases = 0;
    int32_t DinnerResets = 0;
    int32_t ArenaPurchases = 0;
    bool ArenaCooldown = false; // the waiting time may be ended with ingots
    bool Flag7 = false;
    bool HuntCooldown = false; // the trap may be reset with ingots
    int32_t FishCatches = 0;
    int32_t Value10 = 0;
    int32_t CemeterySpeedUps = 0;
    bool Flag12 = false;
    bool MagicStarByGold = false;
    bool MagicRankByGold = false;
    bool QueueSpeedUp = false;
    bool SecondQueue = false;
    bool Flag17 = false;
    int32_t HighestMiner = 0; // the best miner that may be hired with ingots
    int32_t IdleExpHours = 0;
    int32_t Value20 = 0;
    int32_t ExtraGatherings = 0;
    int32_t MaxStamina = 0;
    int32_t LifeSoulPulls = 0;
    int32_t Value48 = 0;
    int32_t LifeSoulSwitchLevel = 0; // hero level that can switch the animation; 0: never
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
    pyx_singlebyte::XString Picture;
};

} // namespace Hollowmere
