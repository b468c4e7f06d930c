// Whether something can be done at home now.

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/rules/mine_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/bits.h"

namespace Hollowmere {

namespace {

// Some questions answer with remaining time or their own codes instead, so a result must be read
// by its question: 1 is kForIngots for fishing, but an empty field for HomeAsk_Fields.
enum Answer { kNow = 0, kForIngots = 1, kClosed = -1, kUsedUp = -2, kEggElsewhere = -3 };

int askFields(const HomeFarm& farm) {
    // The first field that is empty or ripe decides, so a ripe field ahead of an empty one gives
    // 2.
    for (const FarmFieldUnit& field : farm.Fields) {
        if (field.State == FarmFieldUnit::kEmpty) return 1;
        if (field.State == FarmFieldUnit::kRipe) return 2;
    }
    return 0;
}

int askMiners(const HomeMine& mine, unsigned page) {
    for (unsigned miner = 0; miner < kMinersOfPage; ++miner) {
        // Each page has its own group of kBitsOfPage bits. The first miner whose bit is set
        // decides the answer; with none set, the page is used up.
        if (!(mine.Bits >> (page * HomeMine::kBitsOfPage + Mine_Miners + miner) & 1)) continue;
        // Rows run on across the pages: miner 0 of page 1 asks for row kMinersOfPage. Without a
        // row the miner counts as free.
        const MinerAttribute* row = RowOrLast(theAtt.MinerData, int(page * kMinersOfPage + miner));
        return row && row->Price > 0 ? kForIngots : kNow;
    }
    return kUsedUp;
}

int askChicken(const QVHomeSubject& home, int secondsToEgg) {
    const HomeFarm& farm = home.Farm;
    if (farm.ChickenState == HomeFarm::kEggReady) return kNow;
    if (farm.ChickenState == HomeFarm::kHatching) return secondsToEgg;
    // Feeding matters only when no egg is ready or hatching.
    return farm.HadFed(home.Owner->get_Name()) ? kUsedUp : kEggElsewhere;
}

int askFishing(const QVHomeSubject& home) {
    const auto free = uint32_t(home.GetHomeFuncData(HomeFunc_Fishing));
    const VipCapability* vip = VipOf(home.Owner);
    if (home.Farm.NetsUsed < free) return kNow;
    // With 2 free nets and 3 FishCatches, 0 or 1 used gives kNow, 2 to 4 kForIngots and 5 kUsedUp.
    // Without a VIP row, 2 is already used up.
    return vip && home.Farm.NetsUsed < free + uint32_t(vip->FishCatches) ? kForIngots : kUsedUp;
}

int askSkySoul(const QVHomeSubject& home) {
    const int point = home.GetNextPointIndex();
    if (point < 0) return kUsedUp;
    const auto first = theAtt.SkySoul_BD.size();
    // Points count on through both tables: if the first has 10 rows, point 12 is row 2 of the
    // second, which also needs HomeFunc_SkySoul2.
    if (size_t(point) >= first && !home.GetHomeFuncData(HomeFunc_SkySoul2)) return kClosed;
    const auto& row = size_t(point) < first ? theAtt.SkySoul_BD[size_t(point)]
                                            : theAtt.SkySoul2_BD[size_t(point) - first];
    // Too few souls gives kClosed, since kUsedUp is kept for having no next point.
    return int64_t(home.Souls.SkySoul) >= row.Price ? kNow : kClosed;
}

int askEarthSoul(const QVHomeSubject& home) {
    if (AreEarthSoulsComplete(home.Souls)) return kUsedUp;
    // The first offer whose bit is clear decides, even if a later one costs paper money.
    for (size_t offer = 0; offer < theAtt.EarthSoulBuys.size(); ++offer)
        if (!PYX::HasBit(home.Souls.EarthSoulBit, int64_t(offer)))
            return theAtt.EarthSoulBuys[offer].MoneyT != Money_Paper ? kForIngots : kNow;
    return kUsedUp;
}

int askCooking(const QVHomeSubject& home) {
    bool hasRecipe = false;
    for (const auto& goods : home.Owner->get_AllGoods(Wallet_Backpack)) {
        const RecipeAttribute* recipe = RecipeOf(goods.get());
        // One recipe with all its materials settles the question. If there are only recipes that
        // lack materials, the answer is kForIngots.
        if (recipe && home.Kitchen.HasMaterials(*recipe)) return kNow;
        hasRecipe |= recipe != nullptr;
    }
    return hasRecipe ? kForIngots : kUsedUp;
}

} // namespace

int QVHomeSubject::CheckFuncAvailable(HomeFuncEvent question) const {
    // Indexed by question - HomeAsk_Queue1, so the entries must keep the order of the questions; a
    // new question needs its entry at the same place.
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
    // The range test must come before the lookup, which would otherwise read outside kNeeded. A
    // hall of level 1 closes every question.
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
        return askChicken(*this, seconds(TimePool_GoldenEgg));
    case HomeAsk_Fishing:
        return askFishing(*this);
    case HomeAsk_SkySoul:
        return askSkySoul(*this);
    case HomeAsk_EarthSoul:
        return askEarthSoul(*this);
    case HomeAsk_LifeSoul:
        return kNow;
    case HomeAsk_Picking1:
    case HomeAsk_Picking2:
        // The second page's bits start kBitsOfPage further on.
        return GetMineFieldBit(question == HomeAsk_Picking1 ? 0 : HomeMine::kBitsOfPage) ? kNow
                                                                                         : kUsedUp;
    case HomeAsk_Miners1:
    case HomeAsk_Miners2:
        return askMiners(Mine, question == HomeAsk_Miners1 ? 0 : 1);
    case HomeAsk_Cooking:
        return askCooking(*this);
    case HomeAsk_Raids:
        return Kitchen.RaidsLeft ? kNow : kUsedUp;
    case HomeAsk_GhostFire:
        // Without a host the place is free and no timer is asked; training treats a missing buddy
        // the same way.
        return Cemetery.Host.IsEmpty() ? int(kNow)
                                       : minutesLeft(TimePool_GhostFire, Cemetery.MinutesLeft);
    case HomeAsk_Training:
        return Training.Buddy ? minutesLeft(TimePool_BuddyTrain, Training.Minutes) : int(kNow);
    default:
        return kClosed;
    }
}

} // namespace Hollowmere
