#pragma once

#include "Classes/att/attribute_list.h"
#include "Classes/att/csv_rows.h"
#include "Classes/att/forge_steps.h"
#include "Classes/att/setting_rows.h"
#include "Classes/att/vip_capability.h"

#include <memory>
#include <mutex>
#include <unordered_map>

namespace Hollowmere {

/** All read-only data of the game.
 *
 *  A list of records is loaded on first use, on any thread. The tables and value lists are filled
 *  by the first global load, which ends before any login; they are then read without a lock. Where
 *  a level, rank or kind is the index of a row, an index past the end means the last row: RowOrLast
 *  returns it, or null for an empty table. */
class AttributeContent : public AuxIUnknown<> {
public:
    static constexpr uint64_t kInterfaceId = 0x3F76CE594BF1E885;

    AttributeContent();
    ~AttributeContent() override;
    int QueryInterface(uint64_t id, void** out) override;

    /** theAtt.List<ItemAttribute>().FindByGuid(guid) */
    template <class Record>
    const _AttributeList<Record>& List();
    /** The record or null. */
    template <class Record>
    Record* Find(const _GUID& guid) {
        return List<Record>().FindByGuid(guid);
    }
    template <class Record>
    Record* Find(uint32_t id) {
        return List<Record>().FindById(id);
    }

    /** Loads tables and settings once. While db/global.xml is missing, each call tries again. */
    AttributeContent* initGlobalDatabase();
    void LoadAllAttribute();
    /** Reloads tables and settings now, and lists at their next use. Engine thread only. */
    void Reload(bool lists, bool global, bool);
    /** Reloads only the activity table, after the server has sent a new copy. */
    void LoadActivityLists();

    /** The costs and the gain of the step that follows `step`; null after the last one. */
    const ItemForgeAttribute* GetItemForgeData(EquipSlotClassify slot, uint32_t step) const;
    const MagicEquipForgeAttribute* GetMagicEquipForgeData(EquipSlotClassify slot,
                                                           uint32_t step) const;
    FormationIntensifyAttribute* FindFormation(uint32_t id);
    /** The record from which a hero of that profession and sex is created, or null. */
    HeroAttribute* FindHero(int profession, int sex);

    std::vector<BuddyRankAttribute> BuddyRanks;
    std::vector<VipCapability> VipCapabilities;
    std::vector<HeroLevelTable> HeroLevels;
    std::vector<VipCapabilityDesc> VipCapabilityDescs;
    std::vector<MainBtnOpenRuleAtt> MainBtnOpenRules;
    std::vector<ActivityList> ActivityLists;
    std::vector<FoodsAttribute> Foods;
    std::vector<NewbieConfigAtt> NewbieConfigs;
    std::vector<TextInfoDesc> TextInfoDescs;
    std::vector<SkillUpLevAttribute> SkillUpLevs;
    std::vector<EarthSoulBDAttribute> EarthSoulBDs;
    std::vector<LoginAwardAtt> LoginAwards;
    std::vector<LevelGiftAtt> LevelGifts;
    std::vector<TotalLoginGiftAtt> TotalLoginGifts;
    std::vector<ChargeReturnAtt> ChargeReturns; // ascending
    std::vector<BuddyRankGiftAtt> BuddyRankGifts;
    std::vector<LifeSoulUpLevAttribute> LifeSoulUpLevs;
    std::vector<GhostSoulExpAttribute> GhostSoulExps;
    std::vector<GuildLotteryAtt> GuildLotteries;
    std::vector<GuildLevelAtt> GuildLevels;
    std::vector<GhostSoulForgeAttribute> GhostSoulForges;
    std::array<std::vector<GhostSoulCombineAttribute>, 3> GhostSoulCombines;
    std::unordered_map<XString, TipInfoAtt, PYX::hash_string, PYX::equal_string> TipInfos;

    // Value lists of the settings documents, named like their keys. Those of the home buildings
    // are indexed by step: the level divided by 5 for the hall and by 10 for the others.
    using Numbers = std::vector<int32_t>;
    using Texts = std::vector<XString>;
    Numbers HometownCostGold, HometownExchangeCopper, BuyStamina, RefreshDinner;
    Numbers HomeFuncUpLevSecs, HomeUpLevCoin, HomeUpLevCoinRatio;
    Texts Home_Func_Name, Home_OpenFunc_Name, Samsara;
    Numbers HomeMain_FuncBit, HomeHall_Timepool, HomeHall_AwardRate;
    Numbers HomeFarm_FuncBit, HomeFarm_FishCount, HomeFarm_ChickenCD, HomeFarm_ChickenGold;
    Numbers Kitchen_FuncBit, Kitchen_StoreSpace;
    Numbers Workshop_FuncBit, MineField_Stone, MineField_Cristal, MineField_AddRate;
    Numbers Soul_FuncBit, Soul_BluePoint, Soul_YellowPoint;
    Numbers Cemetery_FuncBit, Cemetery_Exp, Cemetery_FreeSpeedUp, Cemetery_LastSecs;
    Numbers Cemetery_FireExp, Cemetery_FireGoldCost;
    Numbers Skill_UpLevDefault, LifeSoul_Exp, GhostSoulLvup;
    std::vector<HuntAttribute> HomeHuntData;
    std::vector<PlantAttribute> FarmPlantData;
    std::vector<MinerAttribute> MinerData;
    std::vector<SkySoulBDAttribute> SkySoul_BD, SkySoul2_BD;
    std::vector<EarthSoulBuyAtt> EarthSoulBuys;
    std::vector<LifeSoulBDAttribute> LifeSoul_BD;
    std::vector<BuddyTrainAttribute> Buddy_Train_Data;
    std::vector<NewbieReturnChargeAtt> NewbieReturnCharge;
    std::vector<GuildContributionAtt> GuildContributions;
    std::vector<MonthlyCardAttribute> MonthlyCards;

    ForgeSteps<ItemForgeAttribute> ItemForgeData;
    ForgeSteps<MagicEquipForgeAttribute> MagicEquipForgeData;

    GhostSoulActivityAttribute GhostSoulActivity;

private:
    template <class Record>
    static void __LoadAttributeList__(_AttributeList<Record>& list, const char* path);
    void ForgetLists();
    bool LoadSettings();
    void LoadItemForgeData(const std::vector<XString>& rows);
    void LoadTables();
    void LoadPrices();

    struct Lists; // all kinds of records
    const std::unique_ptr<Lists> lists_;
    std::mutex loadingGlobal_;
    std::atomic<bool> globalLoaded_{false};
};

/** Never destroyed: its loader thread may still run while the program exits. */
extern AttributeContent& theAtt;

/** Runs on the thread that the application starts with each connection: loads all missing data. */
void ConfigLoaderThread();

} // namespace Hollowmere
