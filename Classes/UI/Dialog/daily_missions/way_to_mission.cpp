#include "Classes/UI/Dialog/daily_missions/way_to_mission.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/rules/features.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

#include <optional>

namespace Hollowmere {

namespace {

struct Way {
    using Open = void (*)(CMainGameLayer&);

    constexpr Way(int theAction, Open theOpen) : action(theAction), open(theOpen) {}
    constexpr Way(int theAction, Open theOpen, Feature theFeature)
        : action(theAction), open(theOpen), feature(theFeature) {}
    constexpr Way(int theAction, Open theOpen, HomeFuncClassify theFunction, const char* isClosed)
        : action(theAction), open(theOpen), function(theFunction), closed(isClosed) {}

    int action;
    Open open;
    std::optional<Feature> feature;            // the feature that must be open
    HomeFuncClassify function = HomeFunc_None; // the function that the home must have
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
    {7, OPEN(btnScdAthleticsCallback()), Feature::Arena},
    {8, OPEN(btnScdRobSoul()), Feature::SoulRobbing},
    {9, OPEN(openOrCloseDungeonSelect(true))},
    {10, OPEN(btnScdDungeonBanquetCallback()), Feature::Banquet},
    {11, OPEN(btnScdDungeonFriend()), Feature::FriendBattles},
    {12, [](CMainGameLayer&) { GamePayment::shared()->notifyBuyStamina(false); }},
    {13, OPEN(btnScdbtnhometownCallback()), Feature::Hometown},
    {14, OPEN(openBuddyRankDialog()), Feature::BuddyRank},
    {15, OPEN(openMineFieldDialog(Mineral_ForgeStones)), HomeFunc_ForgeStones, "矿场暂未开启"},
    {16, OPEN(openTreasureShopKitbagDialog())},
    {17, OPEN(openGuildDialog()), Feature::Guild},
    {18, OPEN(openGuildDialog()), Feature::Guild},
    {19, OPEN(openGuildDialog()), Feature::Guild},
    {20, OPEN(btnScdGlobalBossCallback()), Feature::WorldBoss},
    {21, OPEN(openEquipForgeDialg(-1)), Feature::Forging},
    {22, OPEN(openKitchenDialog(0)), HomeFunc_FoodStore, "恶食坊暂未开启"},
    {23, OPEN(openEarthSoulDialog()), HomeFunc_EarthSoul, "地魂暂未开启"},
    {24, OPEN(openLifeSoulDialog()), HomeFunc_LifeSoul, "命魂暂未开启"},
    {25, OPEN(btnScdDungeonHellRoadCallback()), Feature::HellRoad},
    {26, OPEN(btnScdDungeonSamsaraCallback()), Feature::Samsara},
    {27, OPEN(btnGhostSoul()), Feature::GhostSouls},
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
        else if (!way.feature ||
                 GameWorld::shared()->checkMainBtnFuncOpen(int(functionOf(*way.feature)), true))
            way.open(*display);
    }
}

} // namespace Hollowmere
