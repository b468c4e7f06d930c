#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/home_state.h"
#include "Classes/subject/material_stores.h"
#include "Classes/subject/subject.h"
#include "Classes/subject/timers_subject.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The hero's home. Its topics have source files: home_farm.cpp, home_kitchen.cpp...
 *
 *  The data are in the base HomeState, which only notices of the server change. */
class QVHomeSubject : public QVSubject, public ForgeStoneStore, public HomeState {
public:
    using Unit = std::shared_ptr<QVEquipableUnit>;

    PYX::MultDelegate<void(HomeMainFuncClassify, HomeFuncEvent, int value, int change,
                           const XString& name, ValueChangedEvent)>
        HomeFuncChanged;
    PYX::MultDelegate<void(HomeKitchenEvent, FoodMaterialClassify, int change, ValueChangedEvent)>
        KitchenChanged;
    /** Events from Home_FireLives to Home_FireGained. */
    PYX::MultDelegate<void(HomeFuncEvent, int value, const XString& name)> CemeteryChanged;

    const char* get_SubjectName() const override { return "Home"; }
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;
    void BuddyInherit(const Unit& receiver, const Unit& giver) override;

    // Messages of the server
    /** Returns false for an event that is not sent in this way. */
    bool OnSynchClientData(HomeFuncEvent event, uint32_t value, uint32_t second,
                           ValueChangedEvent how);
    void OnCemeterySynchClientData(HomeFuncEvent event, int value, const XString& name);
    bool UpLev_HomeFunc(int building);
    void AddFeedName(const XString& name, int count);
    void ChgFoodMaterialAmount(int material, uint32_t amount, ValueChangedEvent how);
    void BuddyTrain_OnStarted(const _GUID& buddy, unsigned costRow, unsigned timeRow);
    void LifeSoul_SetLevExp(const Unit& unit, int kind, uint32_t level, uint32_t experience);
    /** Tells that a statistic has changed, as soon as the player may know it. */
    void BDAttChgEvent(int kind, int change) { tellHome(Home_Statistic, kind, change); }

    // Buildings and their two queues: home_queues.cpp
    HomeFuncClassify GetOpenFuncByLevel(HomeMainFuncClassify building, int level) const;
    bool TestUpLev_HomeFunc(int building) const;
    bool UpgradeBuilding(int building);
    /** Whether that queue is free. */
    bool TestAddToTimePool(TimePoolClassify queue) const;
    bool OpenBuildRank();
    /** Whether something can be done now: 0 or more means yes (often the seconds until then), a
     *  negative number is the reason against it. Also takes the HomeAsk_ values. */
    int CheckFuncAvailable(HomeFuncEvent question) const;

    // The farm
    const FarmFieldUnit* GetFarmfieldData(unsigned field) const;
    int GetExpandbleFieldIndex() const { return Farm.GetExpandbleFieldIndex(); }
    int GetExpandFieldCost() const { return Farm.GetExpandFieldCost(); }
    bool TestExpandField() const;
    bool ExpandField();
    bool TestPlant(unsigned field, unsigned seed) const;
    bool Plant(unsigned field, unsigned seed);
    bool TestHarvest(unsigned field, bool ingots) const;
    bool Harvest(unsigned field, bool ingots);
    unsigned GetPlantQuality(bool rice) const;
    int GetRefreshCost(bool vip) const { return Farm.GetRefreshCost(vip); }
    // No dialog offers to refresh seeds; the server answers the request all the same.
    bool TestRefreshPlant(bool rice, bool vip, bool pay) const;
    bool RefreshPlant(bool rice, bool vip);
    uint32_t GetFeedCount() const { return Farm.FeedCount; }
    bool HadFedTheirChicken(const XString& name) const { return Farm.HadFed(name); }
    bool CanFeedChicken() const;
    bool TestFeedChicken(const XString& owner) const;
    bool FeedChicken(const XString& owner);
    bool TestHunt(unsigned kind) const;
    bool Hunt(unsigned kind);
    bool TestHuntTimeSpeedup() const;
    bool HuntTimeSpeedup();
    uint32_t GetUsedFishNetCount() const { return Farm.NetsUsed; }
    bool TestCatchFish(bool pay) const;
    bool CatchFish();

    // The kitchen
    int GetFoodMaterial(int material) const;
    /** Whether there is room for more of a material or, for a negative change, enough of it. */
    bool TestChgFoodMaterialAmount(int material, int change, bool checkStore) const;
    /** Whether the recipe can be cooked, with its materials or for ingots. */
    bool TestCook(uint32_t recipe, bool forIngots, bool pay, bool tip) const;
    bool Cook(uint32_t recipe, bool forIngots);
    bool testCanCook() const; // for any recipe in the backpack
    bool Kitchen_CheckMeCanRob() const;
    bool Kitchen_RobPlayer(unsigned target);
    bool Kitchen_RefreshTarget(bool paid);
    bool Kitchen_AvoidRob();
    bool Kitchen_QueryFriendKitchenInfo(const XString& name);
    bool Kitchen_State(bool first) const;

    // The mine
    int GetForgeStoneAmount() const override { return int(Mine.ForgeStones); }
    bool GetMineFieldBit(unsigned bit) const;
    int32_t GetMineFieldBit() const { return Mine.Bits; }
    /** With `strict` the player must already have the ingots. */
    bool TestSetMineFieldBit(unsigned bit, bool strict) const;
    bool SetMineFieldBit(unsigned bit);

    // Sky and earth souls: home_souls.cpp
    int GetSkySoulAmount() const { return int(Souls.SkySoul); }
    uint64_t GetSkySoulBit() const { return Souls.SkySoulBit; }
    uint64_t GetSkySoul2Bit() const { return Souls.SkySoul2Bit; }
    /** The next point, counted through both pages; -1: all are open. */
    int GetNextPointIndex() const;
    bool TestOpenSkySoulPoint() const;
    bool OpenSkySoulPoint();
    bool EarthSoul_TestUpLev() const;
    bool EarthSoul_UpLev();
    bool EarthSoul_TestBuyAmount(int offer) const;
    bool EarthSoul_BuyAmount(int offer);
    /** The statistics that open points and levels give to the whole team. */
    const BattleData& get_SkySoulBD() const { return skySouls_; }
    const BattleData& get_EarthSoulBD() const { return earthSouls_; }

    // Life souls
    /** Creates the entry if necessary; null for a null unit. Valid until another is created. */
    QVLifeSoulUnit* getLifeSoulUnit(const Unit& unit);
    uint32_t LifeSoul_GetUnitLevel(const Unit& unit);
    static int GetMaxFreeLifeSoulChance() { return HomeLifeSouls::kMostFree; }
    bool testLifeSoul_UpLev(const Unit& unit) const;
    bool LifeSoul_UpLev(const Unit& unit);
    /** `large` means ten times as many. `pulls` receives their number. */
    bool LifeSoul_TestPushTimes(const Unit& unit, bool ingots, bool large, bool pay,
                                unsigned& pulls) const;
    bool LifeSoul_PushTimes(const Unit& unit, bool ingots, bool large);
    /** Whether a life soul can be improved, or all free pulls are available. */
    bool get_LifeSoulWaits() const;

    // The cemetery
    /** Values by the event that announces their change; 0 for other events. */
    int Cemetery_GetData(HomeFuncEvent value) const;
    bool Cemetery_TestLiveInCemetery(const XString& owner) const;
    bool Cemetery_LiveInCemetery(const XString& owner);
    bool Cemetery_EndExpAward(bool expelGuest);
    bool Cemetery_TestSpeedUpExpAward(bool ingots, bool pay) const;
    bool Cemetery_SpeedUpExpAward(bool ingots);
    bool Cemetery_IsGuestRoomEmpty() const;

    // The training of a buddy
    bool BuddyTrain_TestStartTrain(const _GUID& buddy, unsigned costRow, unsigned timeRow,
                                   bool payIngots) const;
    bool BuddyTrain_StartTrain(const _GUID& buddy, unsigned costRow, unsigned timeRow);
    bool BuddyTrain_StopTrain();
    /** Zero when no buddy is trained. */
    const _GUID& get_TrainedBuddy() const { return Training.Buddy; }

private:
    // One function for each topic: it applies a message of the server if it belongs to the topic.
    bool onFarmData(HomeFuncEvent event, uint32_t value, uint32_t second);
    bool onSoulData(HomeFuncEvent event, uint32_t value, ValueChangedEvent how);
    bool onLifeSoulData(HomeFuncEvent event, uint32_t value);
    bool onTrainingData(HomeFuncEvent event, uint32_t value);

    void tellHome(HomeFuncEvent event, int value, int change, const XString& name = {},
                  HomeMainFuncClassify building = Home_Whole,
                  ValueChangedEvent how = ValueChanged_Shown) {
        HomeFuncChanged(building, event, value, change, name, how);
    }
    /** Stores an amount and announces the difference. */
    template <class Amount>
    void setAmount(Amount& amount, uint32_t value, HomeFuncEvent event,
                   HomeMainFuncClassify building = Home_Whole,
                   ValueChangedEvent how = ValueChanged_Shown) {
        const auto change = int(value - uint32_t(std::exchange(amount, Amount(value))));
        tellHome(event, int(value), change, {}, building, how);
    }
    bool isHero(const XString& name) const;
    bool canPay(int64_t money, int64_t ingots) const;
    /** If the player can't pay, tells him. */
    bool testPay(int64_t money, int64_t ingots) const;
    const std::shared_ptr<QVTimePoolSubject>& timers() const;
    int secondsLeft(TimePoolClassify timer) const;                   // 0 without such a timer
    int minutesLeft(TimePoolClassify timer, uint32_t minutes) const; // seconds; -1 without timers
    void OnTimerCallback(TimePoolClassify timer, int seconds, int lasted);
    bool hasRoomFor(FoodMaterialClassify material) const;
    /** Says which goods in the bag give the souls, if there are any, else the other way to get
     * them. `kind` is that of `Item_AddValue_Effector`. */
    bool refuseForSouls(const char* missing, int32_t kind, const char* way) const;
    void bindLifeSouls();
    void updateBD();

    BattleData skySouls_, earthSouls_;
    PYX::Subscription timerChanged_;
};

} // namespace Hollowmere
