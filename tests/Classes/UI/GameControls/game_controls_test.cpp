/*
 * Tests the small controls that windows are built from: texts of times and amounts, rows of shops,
 * farms and mines, buddy icons and function buttons. Most tests make a control from its layout,
 * fill it through its setters and read the result back from its children by tag, so the tags in
 * the layouts are part of what is tested. Controls are often filled twice, because a row is used
 * again for other data and must not keep traces of the old. Some tests change the global tables or
 * the clock, which outlive a single test.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/UI/GameControls/farm_rows.h"
#include "Classes/UI/GameControls/gift_rows.h"
#include "Classes/UI/GameControls/guild_rows.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/UI/GameControls/mine_rows.h"
#include "Classes/UI/GameControls/mission_rows.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/text_value_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/att/iap_sale_attribute.h"
#include "Classes/att/item_sets.h"
#include "Classes/subject/missions_subject.h"
#include "engine/clock.h"
#include "engine/sprite.h"
#include "framework/translation.h"
#include "tests/Classes/UI/GameControls/things_stage.h"

using namespace Hollowmere;
using pane::Node;

namespace {

class GameControlsTest : public ThingsStage {};

// The clock form lets hours run past 24, so 90061 seconds are 25:01:01. The words drop seconds
// once there are hours and leave out parts that are zero. The long words also count days: 360000
// seconds are 100 hours, or 4 days and 4 hours.
TEST(TimeText, LeavesOutUnimportantSeconds) {
    const struct {
        int64_t seconds;
        const char *clock, *words, *longWords;
    } cases[] = {
        {0, "00:00:00", "", ""},
        {59, "00:00:59", "59秒", "59秒"},
        {3600, "01:00:00", "1小时", "1时"},
        {3661, "01:01:01", "1小时1分", "1时1分1秒"},
        {90061, "25:01:01", "25小时1分", "1天1时1分"},
        {360000, "100:00:00", "100小时", "4天4时"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TimeText(c.seconds, TimeFormat_Clock), c.clock);
        EXPECT_EQ(TimeText(c.seconds, TimeFormat_Words), c.words);
        EXPECT_EQ(TimeText(c.seconds, TimeFormat_LongWords), c.longWords);
    }
}

TEST_F(GameControlsTest, CountdownsUseTheWallClock) {
    struct Listener : Node {
        void onEnd() { ++ends; }
        int ends = 0;
    };
    const auto listener = pane::Own<Listener>::adopt(new Listener);
    auto* time = make<TimeCountCtl>("time_count");
    // The clock is fixed before setSecs, so that the countdown starts at a known time. It is
    // shared by the whole program, so the last line of the test returns it to the system.
    pane::Clock::set(1'000'000'000);
    time->setListener({listener.get(), &Listener::onEnd});
    time->setSecs(5, TimeCountCtl::kCountDown, TimeFormat_Seconds);
    EXPECT_EQ(textOf(time, 1), "5秒");
    pane::Clock::advance(3); // the game was in the background
    surface.frames(40);
    // Of 5 seconds, 3 went by on the clock and 40 frames take about 1.3 more, so less than one is
    // left. Comparing lengths accepts any count of one digit.
    EXPECT_EQ(textOf(time, 1).size(), std::string("1秒").size());
    EXPECT_EQ(listener->ends, 0);
    surface.frames(90);
    // The end has its own text in clock form, although seconds were asked for. The frames run well
    // past it, and the listener is still called once, not once a frame.
    EXPECT_EQ(textOf(time, 1), "00:00:00");
    EXPECT_EQ(listener->ends, 1);
    time->setSecs(30, TimeCountCtl::kCountUp, TimeFormat_Clock);
    surface.frames(35);
    EXPECT_EQ(textOf(time, 1), "00:00:31");
    pane::Clock::useSystem();
}

TEST_F(GameControlsTest, StatisticsFlashWhenTheyChange) {
    auto* value = make<BDValueCtl>("bd_value");
    value->setData(BattleData_PhysicDamage, 12, false);
    EXPECT_EQ(textOf(value, 2) + textOf(value, 1), "攻击+12");
    auto* label = value->childByTag(1);
    // The flag asks for a flash, but 12 is already shown, so nothing moves. The 15 below is a real
    // change and starts one motion.
    value->setData(12, true);
    EXPECT_EQ(label->runningMotions(), 0);
    value->setData(15, true);
    EXPECT_EQ(label->runningMotions(), 1);
    BattleData block{};
    // The second number of the pair is a share in thousandths: 155 becomes 15%, and the half
    // percent is dropped.
    block.Add(BattleData_PhysicDamage, {0, 155});
    value->setSigned(false);
    value->setData(block, false);
    EXPECT_EQ(textOf(value, 1), "15%");

    auto* sum = make<AttrSumCtrl>("attr_sum");
    sum->setData(BattleData_MaxLife, 4, 5);
    EXPECT_EQ(textOf(sum, 1), "生命 4/5");
    sum->setData(BattleData_MaxLife, 0, 0);
    EXPECT_FALSE(sum->visible());

    auto* level = make<MagicEquipLevCtl>("magic_level");
    // Counts the lit stars. Tags 5 to 9 are the five stars of the row, and one is lit when it has
    // the same texture as the star with tag 3.
    const auto lit = [level] {
        const auto* star = dynamic_cast<pane::Sprite*>(level->childByTag(3));
        int count = 0;
        for (int tag = 5; tag < 10; ++tag)
            count +=
                dynamic_cast<pane::Sprite*>(level->childByTag(tag))->texture() == star->texture();
        return count;
    };
    // A rank has six steps and ranks start at 1: 17 is 2 * 6 + 5, so rank 3 with 5 stars, and 18
    // is 3 * 6 + 0, so rank 4 with none.
    level->setData(17);
    EXPECT_EQ(textOf(level, 1) + std::to_string(lit()), "3阶5");
    level->setData(18);
    EXPECT_EQ(textOf(level, 1) + std::to_string(lit()), "4阶0");
}

TEST_F(GameControlsTest, ABlinkingAmountKeepsItsColour) {
    constexpr pane::Rgb kRed{255, 20, 20};
    auto* amount = make<IconValueCtl>("value_icon");
    auto* label = dynamic_cast<pane::Label*>(amount->childByTag(1));
    amount->blink();
    surface.frames(10);
    // The colour changes in the middle of a blink. The motion goes on, and when it ends it must
    // leave the new colour, not the one from its start.
    amount->setStringColor(kRed); // too little is left
    EXPECT_EQ(label->runningMotions(), 1);
    surface.frames(60);
    EXPECT_EQ(label->color(), kRed);
}

TEST_F(GameControlsTest, RowsCanBeFilledAgain) {
    auto* miner = make<MinerCtl>("miner_unit");
    MinerAttribute row;
    row.Yields[0] = 10, row.Yields[1] = 3, row.Price = -500;
    miner->initData(row, 0, 0);
    // The bonus of 50 percent is applied to the row, not to the numbers already shown: 10 becomes
    // 15, and 3 becomes 4.5, cut to 4. The negative price must end as a cost of 0.
    miner->initData(row, 0, 50);
    EXPECT_EQ(textOf(miner, 2), "15\n4");
    EXPECT_EQ(miner->goldCost(), 0);
    miner->setEnable(false);
    miner->setEnable(true);
    EXPECT_FALSE(miner->getEnable());

    auto* mine = make<MinerFielCtl>("mine_field");
    const Node* mark = mine->childByTag(4);
    mine->setDouble(2);
    surface.untilLoaded();
    EXPECT_TRUE(mark->visible());
    mine->setDouble(0);
    EXPECT_FALSE(mark->visible());

    auto* rice = make<CFarmPlantRiceCtl>("plant_rice_unit");
    rice->setData(7, "夜米", 5, true, 120000);
    rice->setData(7, "夜米", 6, true, 120000);
    // The 6 comes from the second call and replaces the 5, and 120000 is shortened to 12万.
    EXPECT_EQ(textOf(rice, 2) + textOf(rice, 5) + textOf(rice, 4), "612万");

    auto* field = make<CFarmlandUnitCtl>("farmland_unit");
    // Lists the visible ones of four children, so that a single comparison also catches a child
    // that should have been hidden by the next state.
    const auto shown = [field] {
        std::string tags;
        for (int tag : {3, 4, 5, 7})
            if (field->childByTag(tag)->visible()) tags += std::to_string(tag);
        return tags;
    };
    field->setLastSecs(60);
    EXPECT_EQ(shown(), "345");
    field->setLastSecs(CFarmlandUnitCtl::kRipe);
    EXPECT_EQ(shown(), "7");
    // Zero seconds is not the same as ripe: ripeness has its own value, kRipe, and zero hides all
    // four children.
    field->setLastSecs(0);
    EXPECT_EQ(shown(), "");
}

// The first text is used as a format only if its conversions match those of the second. Otherwise
// it comes back as it is, since reading the number 3 through %s would be undefined behaviour.
TEST(GivenFormat, NeedsTheSameConversions) {
    EXPECT_EQ(PYX::FormatGiven("得 %d", "%d", 3), "得 3");
    EXPECT_EQ(PYX::FormatGiven("得 %s", "%d", 3), "得 %s");
    EXPECT_EQ(PYX::FormatGiven("得", "%d", 3), "得");
}

TEST_F(GameControlsTest, ShopLinesShowDiscounts) {
    auto* line = make<ItemIconCtlForSell>("shop_item_icon");
    const auto goods = QVGoods::make(uint32_t(kBlade));
    goods->MoneyT = Money_Ingots;
    goods->Money = 16000, goods->MoneyO = 20000;
    EXPECT_TRUE(line->setTreasureGoods(goods, stage));
    // Two texts in a row: the price 16000 and the former price 20000. Neither is shortened.
    EXPECT_EQ(textOf(line->childByTag(3), 1) + textOf(line->childByTag(5), 1), "1600020000");
    // With both prices equal there is no discount, and the children left visible by the first call
    // have to go.
    goods->MoneyO = 16000;
    line->setTreasureGoods(goods, stage);
    for (int tag : {5, 6, 7}) EXPECT_FALSE(line->childByTag(tag)->visible());

    const auto sold = QVGoods::make(uint32_t(kBlade));
    // The price belongs to the attribute row behind the goods, not to the goods themselves, so the
    // old value is put back after the check.
    const int32_t before = std::exchange(sold->Attribute->SellPrice, 12800);
    line->setBuyBackItem(sold, stage);
    EXPECT_EQ(textOf(line->childByTag(3), 1), "12800") << "the exact amount";
    sold->Attribute->SellPrice = before;

    ItemSaleAttribute sale;
    // A sale that names no item is refused. Once it does, the line reads 5 pieces for 70, joined
    // to "570".
    EXPECT_FALSE(line->setShopGoods(sale, stage));
    sale.Item = item(kCake).Guid, sale.NItem = 5, sale.Money = 70;
    EXPECT_TRUE(line->setShopGoods(sale, stage));
    EXPECT_EQ(textOf(line->childByTag(1), 1) + textOf(line->childByTag(3), 1), "570");
    IAPSaleAttribute ingots;
    ingots.title = "一袋元宝", ingots.price = "¥6";
    line->setShopGoods(ingots);
    EXPECT_EQ(textOf(line, 2) + textOf(line->childByTag(3), 1), "一袋元宝¥6");
}

TEST_F(GameControlsTest, ATapOnATextOpensItsDescription) {
    auto* first = pane::pooled<TextValueCtl>("气力", "default.ttf", 20.0f);
    auto* second = pane::pooled<TextValueCtl>("身法", "default.ttf", 20.0f);
    stage->addChild(first);
    stage->addChild(second);
    first->setPosition({600, 300});
    second->setPosition({600, 400});
    tap(first);
    // Until initData has given it a place for the popup, a tap on the text opens nothing.
    EXPECT_FALSE(stage->childByTag(TextDescCtl::kTag));
    first->initData("", 0, stage);
    // The number chooses a row of TextInfoDescs. 9999 lies past the end and must lead to the last
    // row instead of reading outside the table.
    second->initData("", 9999, stage);
    tap(first);
    Node* popup = stage->childByTag(TextDescCtl::kTag);
    ASSERT_TRUE(popup);
    EXPECT_EQ(textOf(popup, 1), std::string(theAtt.TextInfoDescs.front().Text.c_str()));
    surface.tap(100, 700);
    tap(second);
    EXPECT_EQ(textOf(popup, 1), std::string(theAtt.TextInfoDescs.back().Text.c_str()));
    // With an empty table there is no last row to fall back on, so the popup has to show an empty
    // text. The rows are put back at the end for other tests.
    const auto rows = std::exchange(theAtt.TextInfoDescs, {});
    surface.tap(100, 700);
    tap(first);
    EXPECT_EQ(textOf(popup, 1), "");
    theAtt.TextInfoDescs = rows;
}

TEST_F(GameControlsTest, BuddyIconsShowLevelChanges) {
    auto* icon = make<BuddyIconCtl>("common_buddy_icon", {600, 300});
    std::string heard;
    const auto token = icon->m_BuddyEvent.subscribe(
        [&](int, unsigned event) { heard += std::to_string(event) + " "; });
    icon->setBindUnit(hero);
    EXPECT_EQ(textOf(icon, 1) + textOf(icon, 6), "无名Lv10");
    receive(PacketId::SynchSingleData, NetPacket_4Int({SingleValue_HeroLevel, 11, 0}));
    EXPECT_EQ(textOf(icon, 6), "Lv11");
    takeHero(); // after another login
    // The packet now reaches the new hero. The icon stays bound to the old one, so it keeps level
    // 11.
    receive(PacketId::SynchSingleData, NetPacket_4Int({SingleValue_HeroLevel, 12, 0}));
    EXPECT_EQ(textOf(icon, 6), "Lv11");
    tap(icon);
    icon->setClickOnRelease(true);
    tap(icon);
    icon->setLocked(true);
    tap(icon);
    // Three taps, two events: one for each way of clicking, and none from the locked icon.
    EXPECT_EQ(heard, "1 1 ");
    icon->setBindUnit({});
    EXPECT_EQ(textOf(icon, 1) + textOf(icon, 6), "");
}

TEST_F(GameControlsTest, LayoutsConfigureControls) {
    // Writes each child into a layer file of its own, numbered by the counter kept in the lambda,
    // so that no layout is read from an earlier file. Returns the child with tag 7, or null if the
    // control was refused.
    auto build = [this, number = 0](const char* child) mutable {
        const std::string file =
            folder.write(std::to_string(++number) + ".xml",
                         std::string("<layer touch='child'>") + child + "</layer>");
        auto* layer =
            UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CommonLayer>(file.c_str(), stage);
        return layer->childByTag(7);
    };
    for (const char* refused :
         {"<child ctype='item_icon' t='7'/>", "<child ctype='item_icon' icon_type='13' t='7'/>",
          "<child ctype='buddy_icon' icon_type='3' t='7'/>",
          "<child ctype='main_func_btn' t='7'/>"})
        EXPECT_FALSE(build(refused)) << refused;

    EXPECT_EQ(textOf(build("<child common_type='bd_value' classify='1' t='7'/>"), 1), "+0");
    auto* value = dynamic_cast<BDValueCtl*>(
        build("<child common_type='bd_value' classify='4' unify_atk='0' mark='0' t='7'/>"));
    // mark='0' removes the plus sign that the control above shows before its zero.
    value->setData(5, false);
    EXPECT_EQ(textOf(value, 2) + textOf(value, 1), "物攻5");

    auto* named = dynamic_cast<IconValueCtl*>(build("<child common_type='value_icon' classify='9' "
                                                    "ShowName='1' t='7'/>"));
    // ShowName alone writes nothing: the name appears when initData sets the kind of value.
    EXPECT_EQ(textOf(named, 4), "");
    named->initData(ValueIcon_Rice, 3);
    EXPECT_EQ(textOf(named, 4), "米");

    auto* text = dynamic_cast<TextValueCtl*>(
        build("<child ctype='text_value_ctl' str='气力' csize='90,30,0,0' t='7' "
              "bg9Img='ui/image/common/panel/inner.png'/>"));
    ASSERT_TRUE(text);
    surface.untilLoaded();
    ASSERT_TRUE(text->childByTag(2));
    // The background picture arrives with loading and must lie behind the text, hence the negative
    // z.
    EXPECT_EQ(text->childByTag(2)->z(), -1);
    text = dynamic_cast<TextValueCtl*>(build("<child ctype='text_value_ctl' str='气' t='7'/>"));
    // Without csize the control takes its size from the text, so a longer text must widen it.
    const float width = text->contentSize().width;
    text->setText("气力");
    EXPECT_GT(text->contentSize().width, width);

    EXPECT_EQ(textOf(build("<child ctype='lb_sprite' t='7'><child ctype='label' t='1' str='鱼'/>"
                           "</child>"),
                     1),
              "鱼");
}

TEST_F(GameControlsTest, ButtonsOpenByTheRulesOfTheTable) {
    // The function number of a button is its index in this table. The hero has level 10, so rows 0
    // and 3 are open. Function 4 has no row and stays closed.
    theAtt.MainBtnOpenRules = {{.Level = 10}, {.Level = 11}, {.CompletedMission = 7}, {.Level = 1}};
    const auto button = [this](unsigned function) {
        auto* made = MainFuncBtn::create("ui/image/common/button/plus.png", {});
        stage->addChild(made);
        made->setFuncClassify(function);
        return made;
    };
    const bool open[] = {true, false, false, true, false};
    for (unsigned function = 0; function < std::size(open); ++function) {
        auto* made = button(function);
        made->initValid(*hero);
        EXPECT_EQ(made->getValid(), open[function]) << function;
    }
    // An event opens a button when it brings just what the row asks for. Level 11 opens the row
    // for level 11 but not the one for level 1, which was passed before, and a mission has to be
    // completed, not accepted.
    EXPECT_TRUE(button(1)->onEvent(Mission_Accepted, 0, 11, 0));
    EXPECT_TRUE(button(2)->onEvent(Mission_Completed, 7, 1, 0));
    EXPECT_FALSE(button(2)->onEvent(Mission_Accepted, 7, 1, 0));
    EXPECT_FALSE(button(3)->onEvent(Mission_Accepted, 0, 11, 0));
    auto* wiggling = button(0);
    wiggling->setRunAction(true);
    surface.frames(2);
    EXPECT_NE(wiggling->rotation(), 0);
    wiggling->activate();
    // A click ends the wiggling and sets the button upright at once, without waiting for a frame.
    EXPECT_EQ(wiggling->rotation(), 0);
    EXPECT_FALSE(MainFuncBtn::create("", {}));
}

} // namespace
