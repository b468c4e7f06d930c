#include "Classes/UI/Dialog/daily_missions/way_to_mission.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

struct Way {
    int action;
    void (*open)(CMainGameLayer&);
    HomeFuncClassify function = HomeFunc_None; // that the home must have
    const char* closed = nullptr;
};

#define OPEN(operation) [](CMainGameLayer& display) { display.operation; }
constexpr Way kWays[] = {
    {1, OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fields, "鬼雾农场暂未开启"},
    {2, OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fields, "鬼雾农场暂未开启"},
    {3, OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fields, "鬼雾农场暂未开启"},
    {4, OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fields, "鬼雾农场暂未开启"},
    {5, OPEN(openKitchenRobDialog()), HomeFunc_Raids, "掠夺食材暂未开启"},
    {6, OPEN(openCemeteryDialog()), HomeFunc_FireExp, "墓地暂未开启"},
    {7, OPEN(btnScdAthleticsCallback())},
    {8, OPEN(btnScdRobSoul())},
    {9, OPEN(openOrCloseDungeonSelect(true))},
    {10, OPEN(btnScdDungeonBanquetCallback())},
    {11, OPEN(btnScdDungeonFriend())},
    {12, [](CMainGameLayer&) { GamePayment::shared()->notifyBuyStamina(false); }},
    {13, OPEN(btnScdbtnhometownCallback())},
    {14, OPEN(openBuddyRankDialog())},
    {15, OPEN(openMineFieldDialog(Mineral_ForgeStones)), HomeFunc_ForgeStones, "矿场暂未开启"},
    {16, OPEN(openTreasureShopKitbagDialog())},
    {17, OPEN(openGuildDialog())},
    {18, OPEN(openGuildDialog())},
    {19, OPEN(openGuildDialog())},
    {20, OPEN(btnScdGlobalBossCallback())},
    {21, OPEN(openEquipForgeDialg(-1))},
    {22, OPEN(openKitchenDialog(0)), HomeFunc_FoodStore, "恶食坊暂未开启"},
    {23, OPEN(openEarthSoulDialog()), HomeFunc_EarthSoul, "地魂暂未开启"},
    {24, OPEN(openLifeSoulDialog()), HomeFunc_LifeSoul, "命魂暂未开启"},
    {25, OPEN(btnScdDungeonHellRoadCallback())},
    {26, OPEN(btnScdDungeonSamsaraCallback())},
    {27, OPEN(btnGhostSoul())},
};
#undef OPEN

} // namespace

void WayToMission(int action) {
    const auto home = heroSubject<QVHomeSubject>();
    CMainGameLayer* display = mainScreen();
    if (!home || !display) return;
    for (const Way& way : kWays) {
        if (way.action != action) continue;
        if (way.closed && home->GetHomeFuncData(way.function) < 1)
            refuse(TR(way.closed));
        else
            way.open(*display);
    }
}

} // namespace Hollowmere
