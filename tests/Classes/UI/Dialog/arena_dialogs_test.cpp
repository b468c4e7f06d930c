/*
 * Checks the rankings, the arena, its shop and the time limit for answers by driving the main
 * display as a player would. The fixture opens that display and discards the requests made
 * meanwhile, so asked() then tells only what a step itself has requested. The tests feed packets
 * in, press controls that they find by tag, and read back what the controls show. Frames are run
 * in between where something needs time to appear or to expire.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Dialog/arena/athletics_layer.h"
#include "Classes/UI/Dialog/arena/athletics_unit.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/rankings/top_list_layer.h"
#include "Classes/UI/Dialog/shops/athletics_shop_layer.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/hero_records.h"
#include "tests/Classes/UI/Dialog/main_display.h"
#include "tests/Classes/unit/hero_on_map.h"

using namespace Hollowmere;

namespace {

class ArenaDialogs : public HeroOnMap {
protected:
    ArenaDialogs() {
        display = createMainDisplay(scene);
        surface.frames(10);
        asked();
    }

    CMainGameLayer* display;
};

TEST_F(ArenaDialogs, ShowsThreeRankingsSideBySide) {
    ASSERT_TRUE(display->openThreeTopListsDialog());
    TopListLayer* rankings = display->getTopListLayer(true);
    EXPECT_EQ(asked(), "Rankings Rankings Rankings ");
    const auto list = [&](int tag) {
        return NodeUtil::getDeepChildByTag<CommonPageScroll>(rankings, tag);
    };
    NetPacket_TopList packet;
    packet.rows = {{12, 900, "听雨", 0x11}, {11, 800, "石敢当", 0x21}};
    // Lists 2 and 3 get these rows, while -1, 0, 4 and INT32_MIN must be passed over. Type 1 isn't
    // sent, so list 1 has to stay empty.
    for (const int type : {-1, 0, 2, 3, 4, INT32_MIN}) {
        packet.type = type;
        rankings->SetTopList(packet);
    }
    EXPECT_EQ(list(1)->getUnitCounts(), 0u);
    EXPECT_EQ(list(3)->getUnitCounts(), 2u);
    auto* row = dynamic_cast<TopListUnit*>(list(2)->getUnit(1));
    ASSERT_TRUE(row);
    EXPECT_EQ(NodeUtil::getDeepChildByTag<CTTFLabel>(row, 4)->text(), "Lv11");
    EXPECT_TRUE(row->childByTag(12)->visible());

    row->qkOnNativeTouchEvent({}, kTouchClick, nullptr);
    TopListBtn* actions = nullptr;
    // The click adds the actions as a direct child of the rankings, so only the children are
    // searched.
    for (pane::Node* child : rankings->children())
        if (auto* found = dynamic_cast<TopListBtn*>(child)) actions = found;
    ASSERT_TRUE(actions);
    EXPECT_EQ(actions->player(), "石敢当");
    (actions->*actions->getMenuSelectorFunc("btnInfo"))(nullptr);
    EXPECT_EQ(asked(), "Player ");
}

TEST_F(ArenaDialogs, TheShopOnlySellsWhatTheHeroCanPay) {
    display->openAthleticsShopKitbagDialog();
    CAthleticsShopLayer* shop = display->getAthleticsShopLayer(true);
    ASSERT_TRUE(shop && shop->visible());
    EXPECT_TRUE(display->getKitbagLayer(true)) << "the backpack opens beside it";
    auto* lines = NodeUtil::getDeepChildByTag<CommonPageScroll>(shop, 11110);
    ASSERT_GT(lines->getUnitCounts(), 0u);
    // Presses the button of the first line and returns what this has requested; an empty text
    // means that nothing was sent.
    const auto buy = [&] {
        NodeUtil::getDeepChildByTag<CMenuTTFLabel>(lines->getUnit(0), 0)->activate();
        return asked();
    };
    asked();
    // Before the crystals arrive the press requests nothing; with 1000 of them the same press
    // does.
    EXPECT_EQ(buy(), "");
    hero->ChgCurrency(Money_GhostCrystals, 1000, ValueChanged_Silent);
    auto* money = NodeUtil::getDeepChildByTag<IconValueCtl>(shop, 11103);
    EXPECT_EQ(NodeUtil::getDeepChildByTag<CTTFLabel>(money, 1)->text(), "1000");
    EXPECT_EQ(buy(), "BuyInArena ");
}

TEST_F(ArenaDialogs, ActionsDisappearWithTheirOpponent) {
    QVSubjectFactory::RegisterAllFactory();
    NetPacket_EnableSubject arena;
    arena.name = "Athletics";
    arena.document = "<Athletics/>";
    receive(PacketId::EnableSubject, arena);
    display->btnScdAthleticsCallback();
    AthleticsLayer* dialog = display->getAthleticsLayer(true);
    ASSERT_TRUE(dialog);
    NetPacket_AthleticsForward before;
    for (const char* name : {"听雨", "石敢当"}) before.opponents.emplace_back().name = name;
    receive(PacketId::ArenaOpponents, before);
    auto* grid = NodeUtil::getDeepChildByTag<CommonGrid>(dialog, 80815);
    auto* view = NodeUtil::getDeepChildByTag(dialog, 80821);
    dialog->SetSelect(dynamic_cast<AthleticsUnit*>(grid->getUnit(1)));
    surface.frames(20);
    EXPECT_TRUE(view->visible());
    // The same opponents again leave the actions open. They close when the name in the selected
    // row 1 changes from 石敢当 to 小满.
    receive(PacketId::ArenaOpponents, before);
    EXPECT_TRUE(view->visible());
    before.opponents[1].name = "小满";
    receive(PacketId::ArenaOpponents, before);
    EXPECT_FALSE(view->visible()) << "the action would go to another player";

    dialog->SetSelect(dynamic_cast<AthleticsUnit*>(grid->getUnit(0)));
    surface.frames(20);
    NetPacket_AthleticsRecord taken;
    taken.rank = 9;
    receive(PacketId::AthleticsRecord, taken);
    // This is false only if both the actions and the row are hidden. The next list of opponents
    // brings the row back.
    EXPECT_FALSE(view->visible() || grid->getUnit(0)->visible())
        << "the server has others in these rows";
    receive(PacketId::ArenaOpponents, before);
    EXPECT_TRUE(grid->getUnit(0)->visible());
}

TEST_F(ArenaDialogs, WaitingForAnAnswerHasATimeLimit) {
    struct Waiting : pane::Node {
        void giveUp() { ++givenUp; }
        int givenUp = 0;
    };
    auto* node = pane::pooled<Waiting>();
    scene->addChild(node);
    awaitAnswer(*node, {node, &Waiting::giveUp});
    surface.frames(30);
    EXPECT_TRUE(awaitsAnswer(*node));
    answerCame(*node);
    EXPECT_FALSE(awaitsAnswer(*node));
    awaitAnswer(*node, {node, &Waiting::giveUp});
    surface.frames(30 * 11);
    EXPECT_FALSE(awaitsAnswer(*node));
    // The count covers both waits: the first, ended by answerCame after 30 frames, must not give
    // up later, and the second gives up once within its 330 frames.
    EXPECT_EQ(node->givenUp, 1);
}

} // namespace
