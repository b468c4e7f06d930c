/*
 * Leads from the number of an activity to its place in the game and to its icon. One table holds
 * the opener for each number and at most one condition: a feature, or a home function with the
 * words for its absence. WayToMission finds the row, tests the condition and then either opens the
 * place or tells the player at which level it opens. IconOfMission reads the same table without a
 * test, so an icon is found for closed places too.
 */
#include "Classes/UI/Dialog/daily_missions/way_to_mission.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/rules/features.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/home_openings.h"
#include "framework/translation.h"

#include <optional>

namespace Hollowmere {

namespace {

// One row of the table. Its constructors allow no condition, a feature, or a home function with
// its message, but not both kinds at once. A row without a condition opens as soon as it is found.
struct Way {
    using Open = void (*)(CMainGameLayer&);

    constexpr Way(int theAction, const char* theIcon, Open theOpen)
        : action(theAction), icon(theIcon), open(theOpen) {}
    constexpr Way(int theAction, const char* theIcon, Open theOpen, Feature theFeature)
        : action(theAction), icon(theIcon), open(theOpen), feature(theFeature) {}
    // The message doubles as the mark that the home function has to be tested, so a row of this
    // kind needs a text that is not null.
    constexpr Way(int theAction, const char* theIcon, Open theOpen, HomeFuncClassify theFunction,
                  const char* isClosed)
        : action(theAction), icon(theIcon), open(theOpen), function(theFunction), closed(isClosed) {
    }

    int action;
    const char* icon;
    Open open;
    std::optional<Feature> feature;            // the feature that must be open
    HomeFuncClassify function = HomeFunc_None; // the function that the home must have
    const char* closed = nullptr;
};

// The lambda captures nothing, so it converts to the plain function pointer in Way and the table
// can stay constexpr. Row 12 writes its lambda out because it needs no main layer.
#define OPEN(operation) [](CMainGameLayer& display) { display.operation; }
constexpr Way kWays[] = {
    {1, "item/rice", OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fields, "鬼雾农场暂未开启"},
    {2, "item/meat", OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Hunting, "狩猎暂未开启"},
    {3, "item/fish", OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fishing, "捕鱼暂未开启"},
    {4, "item/cake3", OPEN(openFarmDialog(HomeFunc_None)), HomeFunc_Fields, "鬼雾农场暂未开启"},
    {5, "item/lunch2", OPEN(openKitchenRobDialog()), HomeFunc_Raids, "掠夺食材暂未开启"},
    {6, "item/phosphor", OPEN(openCemeteryDialog()), HomeFunc_FireExp, "墓地暂未开启"},
    {7, "item/banner4", OPEN(btnScdAthleticsCallback()), Feature::Arena},
    {8, "item/soul2", OPEN(btnScdRobSoul()), Feature::SoulRobbing},
    {9, "item/blade3", OPEN(openOrCloseDungeonSelect(true))},
    {10, "item/dumplings1", OPEN(btnScdDungeonBanquetCallback()), Feature::Banquet},
    {11, "item/daggers3", OPEN(btnScdDungeonFriend()), Feature::FriendBattles},
    {12, "item/stamina", [](CMainGameLayer&) { GamePayment::shared()->notifyBuyStamina(false); }},
    {13, "item/paper_money", OPEN(btnScdbtnhometownCallback()), Feature::Hometown},
    {14, "item/prestige", OPEN(openBuddyRankDialog()), Feature::BuddyRank},
    {15, "item/ore4", OPEN(openMineFieldDialog(Mineral_ForgeStones)), HomeFunc_ForgeStones,
     "矿场暂未开启"},
    {16, "item/bag4", OPEN(openTreasureShopKitbagDialog())},
    {17, "item/contribution", OPEN(openGuildActivities()), Feature::Guild},
    {18, "item/chest4", OPEN(openGuildActivities()), Feature::Guild},
    {19, "item/talisman4", OPEN(openGuildActivities()), Feature::Guild},
    {20, "skill/curse", OPEN(btnScdGlobalBossCallback()), Feature::WorldBoss},
    {21, "item/forge_stone", OPEN(openEquipForgeDialg(-1)), Feature::Forging},
    {22, "item/recipe", OPEN(openKitchenDialog(0)), HomeFunc_FoodStore, "恶食坊暂未开启"},
    {23, "item/earth_soul", OPEN(openEarthSoulDialog()), HomeFunc_EarthSoul, "地魂暂未开启"},
    {24, "item/life_soul", OPEN(openLifeSoulDialog()), HomeFunc_LifeSoul, "命魂暂未开启"},
    {25, "item/bell4", OPEN(btnScdDungeonHellRoadCallback()), Feature::HellRoad},
    {26, "item/sky_lamp", OPEN(btnScdDungeonSamsaraCallback()), Feature::Samsara},
    {27, "item/soul4", OPEN(btnGhostSoul()), Feature::GhostSouls},
};
#undef OPEN

/** The level of the building that opens the function, after that of the hall if the building is
 *  missing. */
pyx_singlebyte::XString whereOpens(const QVHomeSubject& home, HomeFuncClassify function) {
    const pyx_singlebyte::XString level = QVHomeMainFuncUnit::WhereOpens(function);
    // Looks for the first building that can have the function but still has level 0. Buildings
    // that stand already are skipped, and if none is left the level of the function alone is the
    // answer.
    for (int building = Home_Farm; building < Home_Whole; ++building) {
        const auto* unit = home.QueryMainFuncUnit(building);
        if (!unit || !unit->IsValiddFuncClassify(function) || home.GetHomeMainFuncLev(building) > 0)
            continue;
        const auto hall = PYX::FormatTranslated("奈何厅%d级", HallLevelThatOpens(home, building));
        // If the building brings the function at its own level 1, the hall's level says enough.
        // Otherwise both are named: with hall level 5 the text is "奈何厅5级、" followed by the level
        // of the function.
        return unit->GetChildFuncData(function, 1) ? hall : hall + "、" + level;
    }
    return level;
}

} // namespace

void WayToMission(int action) {
    const auto home = heroSubject<QVHomeSubject>();
    CMainGameLayer* display = mainScreen();
    // The home has to be there even for rows that test no home function, so without it no action
    // opens anything.
    if (!home || !display) return;
    for (const Way& way : kWays) {
        // The loop goes on after a match. Each number stands in one row, so at most one place
        // opens; a second row with the same number would open as well.
        if (way.action != action) continue;
        // A value below 1 means that the home lacks the function. Row 1 then shows its message
        // about the farm together with the text of whereOpens, and the farm stays shut.
        if (way.closed && home->GetHomeFuncData(way.function) < 1)
            leadHome(PYX::FormatTranslated("%s，%s开放", TR(way.closed),
                                           whereOpens(*home, way.function).c_str()));
        else if (!way.feature ||
                 GameWorld::shared()->checkMainBtnFuncOpen(int(functionOf(*way.feature)), true))
            way.open(*display);
    }
}

const char* IconOfMission(int action) {
    // The icon comes from a string literal in the table, so the pointer stays valid and must not
    // be freed.
    for (const Way& way : kWays)
        if (way.action == action) return way.icon;
    return nullptr;
}

} // namespace Hollowmere
