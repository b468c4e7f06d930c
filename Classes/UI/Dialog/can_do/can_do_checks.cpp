#include "Classes/UI/Dialog/can_do/can_do_checks.h"

#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/gifts/gift_pages.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"

namespace Hollowmere {

namespace {

// Checks

bool Check_SurePass() {
    return true;
}

template <int function>
bool isOpen() {
    return GameWorld::shared()->checkMainBtnFuncOpen(function, false);
}

bool Check_BuyStamina() {
    const auto hero = leadHero();
    const VipCapability* vip = VipOf(hero.get());
    return vip && hero->get_SingleValue(SingleValue_StaminaBought) < vip->StaminaPurchases;
}

bool Check_Forge() {
    constexpr int kForge = buttonOf(Feature::Forging);
    const pane::Node* button =
        NodeUtil::getDeepChildByTag(GameDialogs::shared()->get_MainGameLayer(), kForge);
    return button && button->visible();
}

bool Check_Shop() {
    const auto hero = leadHero();
    return hero && hero->get_Level() > 19;
}

/** What the home answers to one of its questions; below -3 without a home. */
int askHome(int question) {
    const auto home = heroSubject<QVHomeSubject>();
    return home ? home->CheckFuncAvailable(HomeFuncEvent(question)) : -100;
}

template <int question>
bool canBeDone() {
    return askHome(question) >= 0;
}
template <int question>
bool isFree() {
    return askHome(question) == 0;
}

bool Check_Plant() {
    return askHome(60) > 0;
}

bool Check_Egg() {
    const int answer = askHome(62);
    return answer == 0 || answer == -3;
}

// Ways

void buyStamina(CMainGameLayer&) {
    GamePayment::shared()->notifyBuyStamina(false);
}

template <int page>
void openFarm(CMainGameLayer& display) {
    display.openFarmDialog(HomeFuncClassify(page));
}

template <int mineral>
void openMine(CMainGameLayer& display) {
    display.openMineFieldDialog(MineralClassify(mineral));
}

#define OPEN(operation) [](CMainGameLayer& display) { display.operation; }

constexpr auto kDungeons = OPEN(openOrCloseDungeonSelect(true));
constexpr auto kEliteDungeons = OPEN(openEliteDungeonDialog());
constexpr auto kArena = OPEN(btnScdAthleticsCallback());
constexpr auto kFriendBattles = OPEN(btnScdDungeonFriend());
constexpr auto kGhostMarket = OPEN(openTreasureShopKitbagDialog());

constexpr _CanDoCheck kLevels[] = {
    {1, Check_SurePass, kDungeons},
    {2, Check_SurePass, kEliteDungeons},
    {3, isOpen<13>, OPEN(btnDailyMissionLayerCallback())},
    {0, Check_BuyStamina, buyStamina},
};
constexpr _CanDoCheck kStrength[] = {
    {8, Check_Forge, OPEN(openEquipForgeDialg(-1))}, {6, canBeDone<66>, OPEN(openLifeSoulDialog())},
    {7, isFree<73>, OPEN(openCemeteryDialog())},     {10, isOpen<31>, kArena},
    {5, canBeDone<65>, OPEN(openEarthSoulDialog())}, {4, canBeDone<64>, OPEN(openSkySoulDialog())},
    {9, isOpen<20>, OPEN(openBuddyRankDialog())},
};
constexpr _CanDoCheck kThings[] = {
    {11, Check_SurePass, kEliteDungeons},
    {15, isOpen<39>, OPEN(openJuHunDialog())},
    {12, isOpen<23>, OPEN(btnScdDungeonSamsaraCallback())},
    {14, Check_Shop, kGhostMarket},
    {13, isOpen<24>, kFriendBattles},
    {16, canBeDone<69>, openMine<0>},
    {17, canBeDone<70>, openMine<1>},
};
constexpr _CanDoCheck kMoney[] = {
    {20, isOpen<19>, OPEN(btnScdbtnhometownCallback())},
    {21, isOpen<25>, OPEN(btnScdDungeonHellRoadCallback())},
    {24, Check_SurePass, kDungeons},
    {22, Check_Shop, kGhostMarket},
    {18, Check_SurePass, OPEN(openVIPDialog())},
    {23, HasTotalLoginGift, OPEN(openActivityListDialog())},
};
constexpr _CanDoCheck kPrestige[] = {
    {25, isOpen<31>, kArena},
    {26, isOpen<24>, kFriendBattles},
    {28, Check_Shop, kGhostMarket},
    {27, isOpen<10>, OPEN(openGuildDialog())},
};
constexpr _CanDoCheck kFood[] = {
    {34, canBeDone<72>, OPEN(openKitchenRobDialog())},
    {33, isOpen<26>, OPEN(btnScdDungeonBanquetCallback())},
    {31, Check_Plant, openFarm<10>},
    {29, isFree<61>, openFarm<12>},
    {30, Check_Egg, openFarm<35>},
    {32, canBeDone<63>, openFarm<13>},
};

#undef OPEN

constexpr CanDoWish kWishes[] = {
    {"我要升级", kLevels}, {"我要变强", kStrength}, {"我要物品", kThings},
    {"我要有钱", kMoney},  {"我要声望", kPrestige}, {"我要食材", kFood},
};

} // namespace

std::span<const CanDoWish> CanDoWishes() {
    return kWishes;
}

} // namespace Hollowmere
