/*
 * Holds the constant tables behind the page of reminders. Each wish points to a table, and each
 * entry there pairs a condition with an action and, in some cases, with a count of what is left
 * today. The conditions and counts keep no state: they ask the hero and his subjects again at each
 * call, so the page can rebuild its cards at will. `CanDoWishes` hands the tables to the page,
 * which does the choosing and drawing.
 */
#include "Classes/UI/Dialog/can_do/can_do_checks.h"

#include "Classes/UI/Dialog/gifts/activity_list_layer.h"
#include "Classes/UI/Dialog/gifts/gift_pages.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/features.h"
#include "Classes/rules/guild_rules.h"
#include "Classes/subject/arena_subject.h"
#include "Classes/subject/coin_exchange_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"

namespace Hollowmere {

namespace {

// Checks

bool Check_SurePass() {
    return true;
}

// The feature is a template argument because a table entry holds a plain function pointer without
// parameters.
template <Feature feature>
bool isOpen() {
    return GameWorld::shared()->checkMainBtnFuncOpen(int(functionOf(feature)), false);
}

bool Check_BuyStamina() {
    const auto hero = leadHero();
    const VipCapability* vip = VipOf(hero.get());
    return vip && hero->get_SingleValue(SingleValue_StaminaBought) < vip->StaminaPurchases;
}

// Level 20 is the first that passes.
bool Check_Shop() {
    const auto hero = leadHero();
    return hero && hero->get_Level() > 19;
}

/** The home's answer to one of the questions HomeAsk_…; below -3 without a home. */
int askHome(HomeFuncEvent question) {
    const auto home = heroSubject<QVHomeSubject>();
    return home ? home->CheckFuncAvailable(question) : -100;
}

// Zero and positive answers pass; negative ones fail, and so does the -100 for a missing home.
template <HomeFuncEvent question>
bool canBeDone() {
    return askHome(question) >= 0;
}
// Passes for exactly 0. An answer of 2, which `canBeDone` accepts, fails here.
template <HomeFuncEvent question>
bool isFree() {
    return askHome(question) == 0;
}

// Stricter than `canBeDone`: an answer of 0 is not enough.
bool Check_Plant() {
    return askHome(HomeAsk_Fields) > 0;
}

// Two answers pass, 0 and -3, while -1 and -2 fail. This is why a missing home needs a number
// outside that range.
bool Check_Egg() {
    const int answer = askHome(HomeAsk_Chicken);
    return answer == 0 || answer == -3;
}

// Numbers

std::optional<int> purchasesLeft() {
    const auto hero = leadHero();
    const VipCapability* vip = VipOf(hero.get());
    // Full stamina gives no number, though the reminder itself stays, since `Check_BuyStamina`
    // looks at the purchases alone. With 3 purchases allowed and 1 made, the result is 2.
    if (!vip || hero->get_SingleValue(SingleValue_Stamina) >= vip->MaxStamina) return {};
    return vip->StaminaPurchases - hero->get_SingleValue(SingleValue_StaminaBought);
}

std::optional<int> challengesLeft() {
    const auto arena = heroSubject<QVAthleticsSubject>();
    if (!arena) return {};
    // The casts keep the subtraction signed: with a limit of 5 and 7 used it gives -2, which the
    // card treats as done, and not a huge number.
    return int(kArenaChallenges) - int(arena->Used);
}

std::optional<int> exchangesLeft() {
    const auto exchange = heroSubject<QVYearnHometown>();
    if (!exchange) return {};
    return int(exchange->get_MaxExchange()) - int(exchange->Exchanges);
}

std::optional<int> giftsLeft() {
    const auto guild = heroSubject<QVGuildSubject>();
    if (!guild || !guild->HasGuild()) return {};
    // The answer of the test serves as the count, so true becomes 1 and false 0.
    return guild->TestChgBit(GuildBit_Donated, true);
}

std::optional<int> netsLeft() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return {};
    return home->GetHomeFuncData(HomeFunc_Fishing) - int(home->GetUsedFishNetCount());
}

// Actions

void buyStamina(CMainGameLayer&) {
    GamePayment::shared()->notifyBuyStamina(false);
}

template <HomeFuncClassify page>
void openFarm(CMainGameLayer& display) {
    display.openFarmDialog(page);
}

template <MineralClassify mineral>
void openMine(CMainGameLayer& display) {
    display.openMineFieldDialog(mineral);
}

// Makes a lambda without captures, which converts to the pointer `open` and fits into a constexpr
// table. Commas in `operation` must stand inside its parentheses, as in the call with
// `Activity_TotalLogin`, or the preprocessor would see two arguments.
#define OPEN(operation) [](CMainGameLayer& display) { display.operation; }

// Each of these serves more than one wish. The entries that share an action have their own type
// numbers, and so their own texts and pictures.
constexpr auto kDungeons = OPEN(openOrCloseDungeonSelect(true));
constexpr auto kEliteDungeons = OPEN(openEliteDungeonDialog());
constexpr auto kArena = OPEN(btnScdAthleticsCallback());
constexpr auto kFriendBattles = OPEN(btnScdDungeonFriend());
constexpr auto kGhostMarket = OPEN(openTreasureShopKitbagDialog());

// The order of the entries is the order of the cards. The first number is no position but the key
// to the configuration: 3 leads to `CanDo/str3`, so it must not change when entries move.
constexpr _CanDoCheck kLevels[] = {
    {1, Check_SurePass, kDungeons},
    {2, Check_SurePass, kEliteDungeons},
    {3, isOpen<Feature::DailyMissions>, OPEN(btnDailyMissionLayerCallback())},
    {0, Check_BuyStamina, buyStamina, purchasesLeft},
};
constexpr _CanDoCheck kStrength[] = {
    {8, isOpen<Feature::Forging>, OPEN(openEquipForgeDialg(-1))},
    {6, canBeDone<HomeAsk_LifeSoul>, OPEN(openLifeSoulDialog())},
    {7, isFree<HomeAsk_GhostFire>, OPEN(openCemeteryDialog())},
    {10, isOpen<Feature::Arena>, kArena, challengesLeft},
    {5, canBeDone<HomeAsk_EarthSoul>, OPEN(openEarthSoulDialog())},
    {4, canBeDone<HomeAsk_SkySoul>, OPEN(openSkySoulDialog())},
    {9, isOpen<Feature::BuddyRank>, OPEN(openBuddyRankDialog())},
};
constexpr _CanDoCheck kThings[] = {
    {11, Check_SurePass, kEliteDungeons},
    {15, isOpen<Feature::GhostSouls>, OPEN(openJuHunDialog())},
    {12, isOpen<Feature::Samsara>, OPEN(btnScdDungeonSamsaraCallback())},
    {14, Check_Shop, kGhostMarket},
    {13, isOpen<Feature::FriendBattles>, kFriendBattles},
    {16, canBeDone<HomeAsk_Miners1>, openMine<Mineral_ForgeStones>},
    {17, canBeDone<HomeAsk_Miners2>, openMine<Mineral_Crystals>},
};
constexpr _CanDoCheck kMoney[] = {
    {20, isOpen<Feature::Hometown>, OPEN(btnScdbtnhometownCallback()), exchangesLeft},
    {21, isOpen<Feature::HellRoad>, OPEN(btnScdDungeonHellRoadCallback())},
    {24, Check_SurePass, kDungeons},
    {22, Check_Shop, kGhostMarket},
    {18, Check_SurePass, OPEN(openVIPDialog())},
    {23, HasTotalLoginGift, OPEN(openActivityListDialog(nullptr, Activity_TotalLogin))},
};
constexpr _CanDoCheck kPrestige[] = {
    {25, isOpen<Feature::Arena>, kArena, challengesLeft},
    {26, isOpen<Feature::FriendBattles>, kFriendBattles},
    {28, Check_Shop, kGhostMarket},
    {27, isOpen<Feature::Guild>, OPEN(openGuildActivities()), giftsLeft},
};
constexpr _CanDoCheck kFood[] = {
    {34, canBeDone<HomeAsk_Raids>, OPEN(openKitchenRobDialog())},
    {33, isOpen<Feature::Banquet>, OPEN(btnScdDungeonBanquetCallback())},
    {31, Check_Plant, openFarm<HomeFunc_Fields>},
    {29, isFree<HomeAsk_Hunting>, openFarm<HomeFunc_Hunting>},
    {30, Check_Egg, openFarm<HomeFunc_None>},
    {32, canBeDone<HomeAsk_Fishing>, openFarm<HomeFunc_Fishing>, netsLeft},
};

#undef OPEN

// The position of a wish is its number. `CanDoLayer` knows 0 as the wish for levels and 1 as the
// one for strength, so these two have to stay in front.
constexpr CanDoWish kWishes[] = {
    {"我要升级", "ui/image/icon/value/experience.png", kLevels},
    {"我要变强", "ui/image/icon/value/power_up.png", kStrength},
    {"我要物品", "ui/image/icon/value/forge_stone.png", kThings},
    {"我要有钱", "ui/image/icon/value/paper_money.png", kMoney},
    {"我要声望", "ui/image/icon/value/prestige.png", kPrestige},
    {"我要食材", "ui/image/icon/value/rice.png", kFood},
};

} // namespace

// The span refers to static data, so pointers to single reminders stay valid as long as the
// program runs.
std::span<const CanDoWish> CanDoWishes() {
    return kWishes;
}

} // namespace Hollowmere
