#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/rules/features.h"
#include "Classes/rules/guild_rules.h"
#include "Classes/rules/home_functions.h"
#include "tools/tables/promises.h"

#include <algorithm>
#include <optional>

using namespace Hollowmere;

namespace {

/** An activity that the daily missions count, by its number in their table. Most activities require
 *  a function of the main screen or of the home. */
struct Counted {
    int kind;
    std::optional<Feature> feature;
    int homeFunction; // 0: none
    int (*most)();    // how often it can be done in a day without any savings
};

const VipCapability& Guest() {
    return theAtt.VipCapabilities.front();
}

/** The ingots of the daily login award, which pay for stamina and for the exchange of coins. */
int IngotsOfDay() {
    int least = INT32_MAX;
    for (const LoginAwardAtt& day : theAtt.LoginAwards) {
        int ingots = 0;
        for (const auto& [guid, count] : day.Items) {
            const auto* item = theAtt.Find<ItemAttribute>(guid);
            const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(&*item->Effector);
            if (adds && adds->Classify - Item_AddValue_Effector::kFirstMoney == Money_Ingots)
                ingots += count * adds->Value;
        }
        least = std::min(least, ingots);
    }
    return least;
}

int StaminaPurchases() {
    return IngotsOfDay() >= theAtt.BuyStamina[0] ? Guest().StaminaPurchases : 0;
}

int CoinExchanges() {
    const int left = IngotsOfDay() - theAtt.BuyStamina[0];
    return left >= theAtt.HometownCostGold[0] ? 1 : 0;
}

/** Residents of the guild wait at four of the six places, and a ghost must take the last one. */
int Ceremonies() {
    const int left = IngotsOfDay() - theAtt.BuyStamina[0] - theAtt.HometownCostGold[0];
    return left >= kGuildMonsterPrice ? 1 : 0;
}

int LotteryTurns() {
    constexpr int kCeremony = 50;
    int gift = 0;
    for (const GuildContributionAtt& row : theAtt.GuildContributions)
        if (row.Price < 0) gift = std::max(gift, row.Contribution);
    return (gift + kCeremony) / kGuildLotteryPrice;
}

/** Cooking uses up the recipe, so a shop must always sell one. */
int Dishes() {
    const auto isRecipe = [](const ItemSaleAttribute& sale) {
        const auto* item = theAtt.Find<ItemAttribute>(sale.Item);
        return item && dynamic_cast<const Item_Recipe_Effector*>(item->Effector.get());
    };
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
        for (const auto& function : person->Effectors)
            if (const auto* shop = dynamic_cast<PopulaceFunction_Shop_Effector*>(&*function);
                shop && std::ranges::any_of(shop->Goods.Items, isRecipe))
                return 1;
    return 0;
}

constexpr Counted kCounted[] = {
    {1, Feature::Home, HomeFunc_Fields, [] { return 3; }},
    {2, Feature::Home, HomeFunc_Hunting, [] { return 5; }},
    {3, Feature::Home, HomeFunc_Fishing, [] { return theAtt.HomeFarm_FishCount[1]; }},
    {4, Feature::Home, HomeFunc_Fields, [] { return 1; }},
    {5, Feature::Home, HomeFunc_Raids, [] { return 10; }},
    {6, Feature::Home, HomeFunc_FireExp, [] { return 3; }},
    {7, Feature::Arena, 0, [] { return 10; }},
    {8, Feature::SoulRobbing, 0, [] { return 2; }},
    {9, {}, 0, [] { return Guest().MaxStamina / 5; }},
    {10, Feature::Banquet, 0, [] { return 18; }},
    {11, Feature::FriendBattles, 0, [] { return 5; }},
    {12, {}, 0, StaminaPurchases},
    {13, Feature::Hometown, 0, CoinExchanges},
    {14, Feature::BuddyRank, 0, [] { return 1; }},
    {15, Feature::Home, HomeFunc_ForgeStones, [] { return Guest().MineBombings; }},
    {16, {}, 0, [] { return 8; }},
    {17, Feature::Guild, 0, [] { return 1; }},
    {18, Feature::Guild, 0, LotteryTurns},
    {19, Feature::Guild, 0, Ceremonies},
    {20, Feature::WorldBoss, 0, [] { return 1; }},
    {21, Feature::Forging, 0, [] { return 0; }}, // limited by the level, which does not rise daily
    {22, Feature::Home, HomeFunc_Cooking, Dishes},
    {23, Feature::EarthSoul, HomeFunc_EarthSoul, [] { return 0; }}, // the total is limited
    {24, Feature::LifeSoul, HomeFunc_LifeSoul, [] { return theAtt.Soul_BluePoint[0]; }},
    {25, Feature::HellRoad, 0, [] { return 0; }}, // the number of hells is limited
    {26, Feature::Samsara, 0, [] { return 50; }},
    {27, Feature::DrawSouls, 0, [] { return 10; }},
};

} // namespace

void CheckDailyMissions(const Places& places, const Openings& openings, Faults& faults) {
    const int seen = openings.OfFunction(functionOf(Feature::DailyMissions));
    for (const auto& group : theAtt.List<MissionDailyAttribute>().Records()) {
        size_t part = 0;
        for (const MissionDaily_SingleAttribute& mission : group->Conditions) {
            const Place place = places.Of(group->Guid, "A", part++);
            const auto* counted = std::ranges::find(kCounted, mission.ActionType, &Counted::kind);
            if (mission.ActionType == 0) continue;
            if (counted == std::end(kCounted)) {
                AddFault(faults, place, mission.Describe.key.c_str(), " is never counted");
                continue;
            }
            const int opens = std::max(
                counted->feature ? openings.OfFunction(functionOf(*counted->feature)) : 1,
                counted->homeFunction ? openings.OfHomeFunction(counted->homeFunction) : 1);
            if (opens > seen)
                AddFault(faults, place, mission.Describe.key.c_str(), " can be done from level ",
                         std::to_string(opens), " on, and is seen from ", std::to_string(seen));
            if (counted->most() < mission.Num)
                AddFault(faults, place, mission.Describe.key.c_str(), " can be done ",
                         std::to_string(counted->most()), " times a day");
        }
    }
}
