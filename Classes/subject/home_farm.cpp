// Fields, the golden chicken, hunting and fishing.

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Checks and requests the work on the farm, at the traps and with the nets, and stores the
// server's answers in Farm. Each action has a test that gives the reason for a refusal, and the
// request is sent only when that test passes. The answers arrive in onFarmData, while AddFeedName
// keeps the lists of feedings. Waiting times come from the time pools, where a field's pool lies
// as many places after TimePool_Field1 as its index says. Harvest, hunt and catch fill the
// kitchen's store, so their tests ask hasRoomFor.
TimePoolClassify growthOf(unsigned field) {
    return TimePoolClassify(TimePool_Field1 + field);
}

} // namespace

// Asks for one free place only, whatever the gain will be: with a store of 100, an amount of 99
// passes and 100 does not.
bool QVHomeSubject::hasRoomFor(FoodMaterialClassify material) const {
    return Kitchen.Materials[size_t(material)] < uint32_t(GetHomeFuncData(HomeFunc_FoodStore));
}

// Fields

const FarmFieldUnit* QVHomeSubject::GetFarmfieldData(unsigned field) const {
    // Gives null for a field past the end of the list; TestPlant and TestHarvest treat that like a
    // wild field.
    return field < Farm.Fields.size() ? &Farm.Fields[field] : nullptr;
}

bool QVHomeSubject::TestExpandField() const {
    if (GetExpandbleFieldIndex() < 0) return refuse(TR("你的农田已没有待开垦的土地了"));
    const int price = GetExpandFieldCost();
    // A price of 0 stops the expansion without a reason, and testPay is not asked.
    return price != 0 && testPay(0, price);
}

bool QVHomeSubject::ExpandField() {
    return TestExpandField() && Request::Farmland(Home_NewField);
}

bool QVHomeSubject::TestPlant(unsigned field, unsigned seed) const {
    // Indexes outside the limits fail silently. A field below kMostFields that is not in the list
    // yet gets past this line and is refused as wild below.
    if (field >= HomeFarm::kMostFields || seed >= theAtt.FarmPlantData.size()) return false;
    const FarmFieldUnit* land = GetFarmfieldData(field);
    if (!land || land->State == FarmFieldUnit::kWild) return refuse(TR("该块农田还未开垦"));
    if (land->State != FarmFieldUnit::kEmpty) return refuse(TR("该块农田中尚有作物"));
    const PlantAttribute& row = theAtt.FarmPlantData[seed];
    return timers() && testPay(row.Money, row.Gold);
}

bool QVHomeSubject::Plant(unsigned field, unsigned seed) {
    return TestPlant(field, seed) && Request::Farmland(Home_Plant, field, seed);
}

// With ingots a growing crop may be taken before its time for a price that follows the seconds
// left. Without them the crop must be ripe and the store must have room.
bool QVHomeSubject::TestHarvest(unsigned field, bool ingots) const {
    if (field >= HomeFarm::kMostFields) return false;
    const FarmFieldUnit* land = GetFarmfieldData(field);
    if (!land || land->State == FarmFieldUnit::kWild) return refuse(TR("该块农田还未开垦"));
    if (land->State == FarmFieldUnit::kEmpty) return refuse(TR("该块农田中没有作物"));
    if (land->State == FarmFieldUnit::kGrowing) {
        // The cast turns a negative Index into a very large number, so this one comparison rejects
        // both ends of the range.
        if (size_t(uint32_t(land->Index)) >= theAtt.FarmPlantData.size())
            return refuse(TR("作物品质数据错误"));
        if (!ingots) return refuse(TR("作物尚未成熟"));
        if (!timers()) return refuse(TR("作物时间计算错误"));
        const int seconds = secondsLeft(growthOf(field));
        // When the timer has run out but the field still counts as growing, there is nothing to
        // pay and the test passes.
        return seconds == 0 || testPay(0, HomeSpeedUpPrice(seconds));
    }
    if (ingots) return true;
    const FoodMaterialClassify crop = CropOf(uint32_t(land->Index));
    return hasRoomFor(crop) ||
           refuse(crop == Food_Rice ? TR("大米的存储量已满") : TR("蔬菜的存储量已满"));
}

bool QVHomeSubject::Harvest(unsigned field, bool ingots) {
    if (!TestHarvest(field, ingots)) return false;
    // The two ways use different requests; the last argument, 1 or 0, tells whether ingots are
    // spent.
    return ingots ? Request::Farmland(Home_Harvest, field, 1u)
                  : Request::Harvest(Home_Harvest, field, 0u);
}

unsigned QVHomeSubject::GetPlantQuality(bool rice) const {
    return rice ? Farm.RiceQuality : Farm.VegetableQuality;
}

// Rice and vegetables have separate qualities. A quality of 2 can still be refreshed, 3 cannot.
// With pay false the cost is left out of the answer.
bool QVHomeSubject::TestRefreshPlant(bool rice, bool vip, bool pay) const {
    constexpr unsigned kBest = 3;
    if (!Owner) return false;
    if (GetPlantQuality(rice) >= kBest) return refuse(TR("已经是最高品质了"));
    const VipCapability* row = VipOf(Owner);
    // A missing VIP row counts as not having the right.
    if (vip && !(row && row->CropRefresh)) return refuse(TR("你的VIP等级不足"));
    return !pay || testPay(0, GetRefreshCost(vip));
}

bool QVHomeSubject::RefreshPlant(bool rice, bool vip) {
    return TestRefreshPlant(rice, vip, true) &&
           Request::Farmland(Home_RefreshSeed, unsigned(rice), uint32_t(vip));
}

// The golden chicken

bool QVHomeSubject::CanFeedChicken() const {
    // Gives no reason and does not ask whether the hero has already fed the chicken;
    // TestFeedChicken does that.
    return GetHomeFuncData(HomeFunc_Farm) && Farm.ChickenState == HomeFarm::kHungry &&
           Farm.FeedCount < HomeFarm::kFeedings;
}

// State and number of feedings are known only for the hero's own chicken. For another player's
// chicken the list of names already fed is the only check made here.
bool QVHomeSubject::TestFeedChicken(const XString& owner) const {
    if (isHero(owner)) {
        if (Farm.ChickenState == HomeFarm::kHatching)
            return refuse(TR("金蛋正在孵化中，可以先喂好友的"));
        // Past this line the hero's own chicken is hungry, so only then do the feeding count and
        // the daily rule matter.
        if (Farm.ChickenState != HomeFarm::kHungry) return true;
        if (Farm.FeedCount >= HomeFarm::kFeedings) return refuse(TR("喂食次数已满"));
    }
    return !Farm.HadFed(owner) || refuse(TR("同一只鸡每天只能喂食一次"));
}

bool QVHomeSubject::FeedChicken(const XString& owner) {
    return TestFeedChicken(owner) && Request::FeedChicken(owner);
}

/** `count` -1: the hero has fed the chicken of another player. */
void QVHomeSubject::AddFeedName(const XString& name, int count) {
    const bool own = isHero(name);
    // Fed lists the chickens that the hero has fed, and HadFed is asked about the same names.
    // Feeders, below, lists who has fed the hero's own chicken.
    if (own || count == -1) Farm.Fed.push_back(name);
    if (count == -1) {
        inform(PYX::FormatTranslated("喂食%s的金鸡成功", name.c_str()));
        tellHome(Home_FedChicken, -1, 0, name);
        // The chicken of another player must not touch the count and the feeders of this farm.
        return;
    }
    Farm.Feeders.push_back(name);
    // Reported as the event whose case in onFarmData sets FeedCount.
    OnSynchClientData(Home_ChickenFed, uint32_t(count), 0, ValueChanged_Shown);
    // Only chooses the text. The state of the chicken comes with an event of its own,
    // Home_ChickenState.
    const bool hatches = count >= int(HomeFarm::kFeedings);
    if (own)
        inform(hatches ? TR("喂食金鸡成功，金鸡开始孵蛋了") : TR("喂食金鸡成功"));
    else
        inform(hatches ? PYX::FormatTranslated("%s喂了你农场里的金鸡，它开始孵蛋了", name.c_str())
                       : PYX::FormatTranslated("%s喂了你农场里的金鸡", name.c_str()));
}

// Hunting

bool QVHomeSubject::TestHunt(unsigned kind) const {
    if (kind >= theAtt.HomeHuntData.size()) return false;
    if (!GetHomeFuncData(HomeFunc_Hunting)) return refuse(TR("功能尚未开放"));
    // Without timers the wait cannot be known, so the traps count as still occupied.
    if (!timers() || secondsLeft(TimePool_HuntingTraps) > 0)
        return refuse(TR("捕兽夹上还残留着尸骨"));
    if (!hasRoomFor(Food_Meat)) return refuse(TR("肉的存储量已满"));
    const HuntAttribute& row = theAtt.HomeHuntData[kind];
    return testPay(row.Money, row.Gold);
}

bool QVHomeSubject::Hunt(unsigned kind) {
    return TestHunt(kind) && Request::Home(Home_Hunt, int(kind));
}

bool QVHomeSubject::TestHuntTimeSpeedup() const {
    if (!timers()) return false;
    const int seconds = secondsLeft(TimePool_HuntingTraps);
    // With no wait left there is nothing to buy, so no price is asked.
    if (seconds < 1) return refuse(TR("你不需要加速"));
    return testPay(0, HomeSpeedUpPrice(seconds));
}

bool QVHomeSubject::HuntTimeSpeedup() {
    return TestHuntTimeSpeedup() && Request::Home(Home_ClearTrap, 0);
}

// Fishing

bool QVHomeSubject::TestCatchFish(bool pay) const {
    // The value is both the switch and the number of nets: 0 means that fishing is closed.
    const auto free = uint32_t(GetHomeFuncData(HomeFunc_Fishing));
    if (!Owner || free == 0) return refuse(TR("功能尚未开放"));
    if (!hasRoomFor(Food_Fish)) return refuse(TR("鱼的存储量已满"));
    const VipCapability* vip = VipOf(Owner);
    // The VIP catches are added to the free nets. With 2 free and 3 by VIP, the catch is refused
    // once 5 are used.
    if (Farm.NetsUsed >= free + uint32_t(vip ? vip->FishCatches : 0))
        return refuse(TR("已经没有可用的渔网了"));
    // Without pay the price is 0 and the test ends with true, so the answer covers only function,
    // store and nets.
    const int price = pay ? Farm.GetNetCost(free) : 0;
    return price == 0 || testPay(0, price);
}

bool QVHomeSubject::CatchFish() {
    return TestCatchFish(true) && Request::Home(Home_Fish, 0);
}

// Messages of the server

bool QVHomeSubject::onFarmData(HomeFuncEvent event, uint32_t value, uint32_t second) {
    // Only some events carry a field's index in value. Null keeps an index outside the list from
    // being written; where value is a count or a state, the pointer is not used.
    FarmFieldUnit* field = value < Farm.Fields.size() ? &Farm.Fields[value] : nullptr;
    switch (event) {
    case Home_ChickenFed:
        Farm.FeedCount = value;
        return true;
    case Home_ChickenState:
        Farm.ChickenState = int32_t(value);
        // A state above kHungry implies that all feedings were given, so the count is filled up
        // even if single feedings were not reported.
        if (Farm.ChickenState > HomeFarm::kHungry) Farm.FeedCount = HomeFarm::kFeedings;
        if (Farm.ChickenState != HomeFarm::kHungry) return true;
        // A hungry chicken starts a new round. Fed is kept, because the rule of one feeding a day
        // outlasts the round.
        Farm.FeedCount = 0;
        Farm.Feeders.clear();
        return true;
    case Home_Fish:
        Farm.NetsUsed = value;
        return true;
    // Planting uses up the refreshed quality, so that of the planted kind returns to 0, even when
    // the index fits no field.
    case Home_Plant:
        if (field) *field = {int32_t(second), FarmFieldUnit::kGrowing};
        (CropOf(second) == Food_Rice ? Farm.RiceQuality : Farm.VegetableQuality) = 0;
        return true;
    case Home_Ripe:
        if (field) field->State = FarmFieldUnit::kRipe;
        return true;
    case Home_Harvest:
        // Index keeps the old seed; State alone tells that the field is empty.
        if (field) field->State = FarmFieldUnit::kEmpty;
        return true;
    case Home_NewField: {
        const int place = GetExpandbleFieldIndex();
        if (place < 0) return true;
        // The place may be a field already in the list or the one just past its end. In the second
        // case the list must grow before the field is written.
        if (size_t(place) == Farm.Fields.size()) Farm.Fields.emplace_back();
        Farm.Fields[size_t(place)] = {FarmFieldUnit::kNoSeed, FarmFieldUnit::kEmpty};
        return true;
    }
    case Home_RefreshSeed: {
        // The bits of value: 3 means rice refreshed by VIP, so second goes to RiceQuality and
        // VipSeedRefreshes is counted up.
        enum Flag { kRice = 1, kVip = 2 };
        (value & kRice ? Farm.RiceQuality : Farm.VegetableQuality) = second;
        ++(value & kVip ? Farm.VipSeedRefreshes : Farm.SeedRefreshes);
        return true;
    }
    default:
        return false;
    }
}

} // namespace Hollowmere
