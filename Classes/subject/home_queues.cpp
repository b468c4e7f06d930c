// Upgrades of buildings, the new day, and the check whether something can be done now.

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/mine_rules.h"
#include "Classes/rules/timers_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/bits.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr int kLastQueue = 3;

} // namespace

HomeFuncClassify QVHomeSubject::GetOpenFuncByLevel(HomeMainFuncClassify building, int level) const {
    const QVHomeMainFuncUnit* unit = QueryMainFuncUnit(building);
    return unit ? unit->GetOpenFuncByLevel(level) : HomeFunc_None;
}

bool QVHomeSubject::TestAddToTimePool(TimePoolClassify queue) const {
    if (queue < TimePool_Building1 || queue > kLastQueue) return false;
    if (!(Queues.Busy >> (queue - 1) & 1)) return true;
    // if there is a second queue, the caller tries that one
    return !(queue == TimePool_Building1 && Queues.SecondOpen) && refuse(TR("时间冷却中"));
}

bool QVHomeSubject::TestUpLev_HomeFunc(int building) const {
    const QVHomeMainFuncUnit* unit = QueryMainFuncUnit(building);
    if (!Owner || !unit || GetHomeFuncData(building) <= 0 || !unit->IsUpLevEnable()) return false;
    if (int(unit->Level) >= Owner->get_Level()) return refuse(TR("功能等级不能超过角色等级"));
    if (building != Home_Hall && unit->Level >= Buildings[Home_Hall].Level)
        return refuse(TR("功能等级不能超过奈何厅等级"));
    return testPay(unit->GetUpLevCoinCost(), 0) &&
           (TestAddToTimePool(TimePool_Building1) ||
            (Queues.SecondOpen && TestAddToTimePool(TimePool_Building2)));
}

bool QVHomeSubject::UpgradeBuilding(int building) {
    return TestUpLev_HomeFunc(building) && Request::RaiseBuilding(building);
}

bool QVHomeSubject::UpLev_HomeFunc(int building) {
    if (!QueryMainFuncUnit(building)) return false;
    const uint32_t level = ++Buildings[size_t(building)].Level;
    tellHome(Home_BuildingRose, int(level), 0, {}, HomeMainFuncClassify(building));
    return true;
}

bool QVHomeSubject::OpenBuildRank() {
    if (Queues.SecondOpen) return refuse(TR("建筑队列2已经开启过了"));
    return canPay(0, kSecondQueuePrice) ? Request::Home(Home_SecondQueue, 0)
                                        : refuse(TR("你的元宝不足"));
}

void QVHomeSubject::OnTimerCallback(TimePoolClassify timer, int seconds, int) {
    if (timer == TimePool_Daily) {
        BeginDay();
        tellHome(Home_NewDay, 0, 0);
    } else if (timer >= TimePool_Building1 && timer <= kLastQueue && seconds < 1) {
        const int32_t queue = 1 << (timer - 1);
        if (!(Queues.Busy & queue)) return;
        Queues.Busy &= ~queue;
        tellHome(Home_Queues, timer, 0);
    }
}

namespace {

enum Answer { kNow = 0, kForIngots = 1, kClosed = -1, kUsedUp = -2, kEggElsewhere = -3 };

int askFields(const HomeFarm& farm) {
    for (const FarmFieldUnit& field : farm.Fields) {
        if (field.State == FarmFieldUnit::kEmpty) return 1;
        if (field.State == FarmFieldUnit::kRipe) return 2;
    }
    return 0;
}

int askMiners(const HomeMine& mine, unsigned page) {
    for (unsigned miner = 0; miner < kMinersOfPage; ++miner) {
        if (!(mine.Bits >> (page * HomeMine::kBitsOfPage + Mine_Miners + miner) & 1)) continue;
        const MinerAttribute* row = RowOrLast(theAtt.MinerData, int(page * kMinersOfPage + miner));
        return row && row->Price > 0 ? kForIngots : kNow;
    }
    return kUsedUp;
}

} // namespace

int QVHomeSubject::CheckFuncAvailable(HomeFuncEvent question) const {
    static constexpr int kNeeded[] = {
        Home_Hall,         Home_Hall,
        HomeFunc_Fields,   HomeFunc_Hunting,
        HomeFunc_Farm,     HomeFunc_Fishing,
        HomeFunc_SkySoul,  HomeFunc_EarthSoul,
        HomeFunc_LifeSoul, HomeFunc_ForgeStones,
        HomeFunc_Crystals, HomeFunc_ForgeStones,
        HomeFunc_Crystals, HomeFunc_Cooking,
        HomeFunc_Raids,    HomeFunc_Skills,
        HomeFunc_Training,
    };
    if (!Owner || question < HomeAsk_Queue1 || question > HomeAsk_Training ||
        GetHomeMainFuncLev(Home_Hall) <= 1 || !GetHomeFuncData(kNeeded[question - HomeAsk_Queue1]))
        return kClosed;
    const auto seconds = [this](TimePoolClassify timer) {
        return timers() ? secondsLeft(timer) : int(kClosed);
    };
    switch (question) {
    case HomeAsk_Queue1:
        return seconds(TimePool_Building1);
    case HomeAsk_Queue2:
        return Queues.SecondOpen ? seconds(TimePool_Building2) : int(kClosed);
    case HomeAsk_Fields:
        return askFields(Farm);
    case HomeAsk_Hunting:
        return seconds(TimePool_HuntingTraps);
    case HomeAsk_Chicken:
        if (Farm.ChickenState == HomeFarm::kEggReady) return kNow;
        if (Farm.ChickenState == HomeFarm::kHatching) return seconds(TimePool_GoldenEgg);
        return Farm.HadFed(Owner->get_Name()) ? kUsedUp : kEggElsewhere;
    case HomeAsk_Fishing: {
        const auto free = uint32_t(GetHomeFuncData(HomeFunc_Fishing));
        const VipCapability* vip = VipOf(Owner);
        if (Farm.NetsUsed < free) return kNow;
        return vip && Farm.NetsUsed < free + uint32_t(vip->FishCatches) ? kForIngots : kUsedUp;
    }
    case HomeAsk_SkySoul: {
        const int point = GetNextPointIndex();
        if (point < 0) return kUsedUp;
        const auto first = theAtt.SkySoul_BD.size();
        if (size_t(point) >= first && !GetHomeFuncData(HomeFunc_SkySoul2)) return kClosed;
        const auto& row = size_t(point) < first ? theAtt.SkySoul_BD[size_t(point)]
                                                : theAtt.SkySoul2_BD[size_t(point) - first];
        return int64_t(Souls.SkySoul) >= row.Price ? kNow : kClosed;
    }
    case HomeAsk_EarthSoul:
        for (size_t offer = 0; offer < theAtt.EarthSoulBuys.size(); ++offer)
            if (!PYX::HasBit(Souls.EarthSoulBit, int64_t(offer)))
                return theAtt.EarthSoulBuys[offer].MoneyT != Money_Paper ? kForIngots : kNow;
        return kUsedUp;
    case HomeAsk_LifeSoul:
        return kNow;
    case HomeAsk_Picking1:
    case HomeAsk_Picking2:
        return GetMineFieldBit(question == HomeAsk_Picking1 ? 0 : HomeMine::kBitsOfPage) ? kNow
                                                                                         : kUsedUp;
    case HomeAsk_Miners1:
    case HomeAsk_Miners2:
        return askMiners(Mine, question == HomeAsk_Miners1 ? 0 : 1);
    case HomeAsk_Cooking: {
        bool hasRecipe = false;
        for (const auto& goods : Owner->get_AllGoods(Wallet_Backpack)) {
            const RecipeAttribute* recipe = RecipeOf(goods.get());
            if (recipe && Kitchen.HasMaterials(*recipe)) return kNow;
            hasRecipe |= recipe != nullptr;
        }
        return hasRecipe ? kForIngots : kUsedUp;
    }
    case HomeAsk_Raids:
        return Kitchen.RaidsLeft ? kNow : kUsedUp;
    case HomeAsk_GhostFire:
        return Cemetery.Host.IsEmpty() ? int(kNow)
                                       : minutesLeft(TimePool_GhostFire, Cemetery.MinutesLeft);
    case HomeAsk_Training:
        return Training.Buddy ? minutesLeft(TimePool_BuddyTrain, Training.Minutes) : int(kNow);
    default:
        return kClosed;
    }
}

} // namespace Hollowmere
