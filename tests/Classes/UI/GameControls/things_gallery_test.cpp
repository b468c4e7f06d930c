// Shows the controls for items and values in all their states, and saves pictures of them.

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/activity_unit_btn.h"
#include "Classes/UI/GameControls/boss_chart_label.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/UI/GameControls/farm_rows.h"
#include "Classes/UI/GameControls/gift_rows.h"
#include "Classes/UI/GameControls/guild_rows.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_desc_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/UI/GameControls/kitchen_rob_unit_ctl.h"
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"
#include "Classes/UI/GameControls/mine_rows.h"
#include "Classes/UI/GameControls/mission_rows.h"
#include "Classes/UI/GameControls/recipe_ctl.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/store_goods_info_ctl.h"
#include "Classes/UI/GameControls/text_value_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/att/item_sets.h"
#include "Classes/att/record_names.h"
#include "tests/Classes/UI/GameControls/things_stage.h"
#include "tests/Classes/subject/missions.h"

using namespace Hollowmere;

namespace {

// A fixture whose panel fills the 1280 by 720 scene. It is created first, so the controls added
// later are drawn over it.
class ThingsGallery : public ThingsStage {
protected:
    ThingsGallery() {
        auto* ground = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("panel", stage);
        ground->setContentSize({1280, 720});
        ground->setPosition({0, 0});
        ground->setAnchor({0, 0});
    }
    // Waits for pictures that are still loading, then draws two more frames, so that the file
    // shows finished controls. A failed assertion leaves only this method; the test goes on.
    void save(const std::string& name) {
        surface.untilLoaded();
        surface.frames(2);
        std::filesystem::create_directories("pictures");
        ASSERT_TRUE(surface.save(("pictures/" + name + ".png").c_str()));
    }
    // Goes from the name to the id and from there to the record, so the tests need no ids.
    Item* named(const char* name) { return theAtt.Find<Item>(names.Id(name)); }
    // Cells are 106 units apart and rows run downwards from y 600: column 4 in row 3 is at (454,
    // 282). Empty goods give an icon without an item.
    ItemIconCtl* show(const Goods& goods, int column, int row) {
        auto* icon = make<ItemIconCtl>("common_item_icon",
                                       {30 + float(column) * 106, 600 - float(row) * 106});
        icon->setIconClassify(ItemIcon_Backpack);
        icon->setItem(goods);
        return icon;
    }

    const RecordNames names{"package/names.txt"};
};

TEST_F(ThingsGallery, Items) {
    // The row decides the states set below: blades, gems, bells and souls in that order, five of
    // each from left to right.
    const char* kinds[][5] = {
        {"竹灯刀", "铜灯刀", "寒银灯刀", "幽金灯刀", "长明灯刀"},
        {"碎萤石", "二品萤石", "四品萤石", "六品萤石", "八品萤石"},
        {"怨之铃", "哀之铃", "痴之铃", "嗔之铃", "忘之铃"},
        {"游魂", "灯下魂", "渡口魂", "将军魂", "长明魂"},
    };
    std::vector<ItemIconCtl*> icons;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 5; ++column) {
            const auto goods = QVGoods::make(named(kinds[row][column]));
            ASSERT_TRUE(goods) << kinds[row][column];
            // Only gems get a stack, of 1, 8, 15, 22 and 29; the other rows get the forge levels
            // 0, 5, 10, 15 and 20.
            if (row == 1) goods->StackDurable = column * 7 + 1;
            if (row != 1) goods->set_ForgeLev(uint32_t(column * 5));
            if (row == 3) {
                goods->GhostSoulAttType = uint32_t(column);
                goods->set_GhostSoulLv(uint32_t(column + 1));
            }
            icons.push_back(show(goods, column, row));
        }
    show({}, 0, 4);
    show(QVGoods::make(named("灯花糕")), 1, 4)->setLocked(true, "30级");
    auto* hole = show({}, 2, 4);
    hole->setGhostSoulHoleImg(true);
    auto* grey = show(QVGoods::make(named("三更茶")), 3, 4);
    auto* number = show(QVGoods::make(named("守灯笔记")), 4, 4);
    number->setSpecID(3);
    number->childByTag(14)->setVisible(true);
    // The icons are stored row by row, so index 15 is the first soul and 19 the last. A state of 1
    // falls on the first soul.
    for (int state = Soul_Chosen; state <= Soul_Barred; ++state)
        icons[size_t(14 + state)]->setItemSoulState(ItemSoulState(state));
    icons[3]->setChoose(true);

    auto* head = make<BuddyIconCtl>("common_buddy_icon", {600, 600});
    head->setBindUnit(hero);
    head->setUpLine(true);
    // These companions are made just for their icons and are not added to the hero's team.
    for (uint32_t i = 0; i < 4; ++i) {
        const auto buddy = QVBuddyUnit::make();
        buddy->Initialize(hero, buddyRecord(i));
        auto* icon = make<BuddyIconCtl>("common_buddy_icon", {706 + float(i) * 106, 600});
        icon->setBindUnit(buddy);
        if (i == 1) icon->setChoose(true);
        if (i == 3) icon->setLocked(true);
    }
    const struct {
        ValueIconShow kind;
        int amount;
    } values[] = {{ValueIcon_PaperMoney, 123456}, {ValueIcon_GoldIngots, 880},
                  {ValueIcon_Rice, 12},           {ValueIcon_Fish, 3},
                  {ValueIcon_Stamina, 95},        {ValueIcon_SkySoul, 40},
                  {ValueIcon_PowerRise, 120},     {ValueIcon_PowerFall, -35}};
    // Four values stand in a row, by integer division: number 5 is at x 765 and y 468. The last
    // two, for risen and fallen power, use another layout.
    for (int i = 0; i < 8; ++i) {
        auto* value = make<IconValueCtl>(i < 6 ? "value_icon" : "value_icon_info",
                                         {600 + float(i % 4) * 165, 530 - float(i / 4) * 62});
        value->initData(values[i].kind, values[i].amount);
        value->checkChangeFontSize();
    }
    make<IconValueCtl>("lev_gift_icon_ctl", {600, 370})->initData(ValueIcon_GoldIngots, 300);
    make<IconValueCtl>("lev_gift_icon_ctl", {690, 370})->initData(named("四品萤石"), 3, stage);
    make<IconValueCtl>("total_login_gift_icon_ctl", {780, 370})
        ->initData(named("强化石包"), 20, stage, true);
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds, so each part of the clock has a value.
    make<IconValueCtl>("total_login_gift_icon_ctl", {870, 370})->initData(buddyRecord(0), 1, stage);
    make<TimeCountCtl>("time_count", {980, 400})
        ->setSecs(3725, TimeCountCtl::kCountDown, TimeFormat_Clock);
    make<BDValueCtl>("bd_value", {600, 320})->setData(BattleData_PhysicDamage, 128, false);
    make<AttrSumCtrl>("attr_sum", {820, 320})->setData(BattleData_Strenth, 40, 60);
    make<AttrSumCtrl>("attr_sum", {1040, 320})->setData(BattleData_Strenth, 60, 60);
    make<MagicEquipLevCtl>("magic_level", {600, 280})->setData(15);
    auto* rate = make<AttrRateCtrl>("attr_rate", {860, 280});
    rate->setData(BattleData_Speed, 15);
    rate->setEnable(true);
    surface.untilLoaded();
    // The icon turns grey after its pictures have arrived, so the state is applied to the finished
    // icon.
    grey->setGray(true);
    save("things");

    // Taps near the lower right corner, since the surface counts y downwards. The tap lands beside
    // the open pop-up and closes it before the next one is shown.
    const auto close = [this] { surface.tap(1270, 710); };
    const auto blade = icons[2]->goods();
    // The gem goes into the goods that the icon holds, before the pop-up is opened. The first
    // place is filled and the second stays empty.
    blade->Gems = {REF<Item>::share(named("二品萤石")), {}};
    // Indexes 2, 12 and 19 are the third blade, the third bell and the last soul.
    for (size_t i : {size_t(2), size_t(12), size_t(19)}) {
        icons[i]->openItemDesc();
        save("things_popup" + std::to_string(i));
        close();
    }
    auto* piece = show(QVGoods::make(named("大灯残片·东")), 5, 4);
    piece->openItemDesc();
    save("things_popup_compound");
    close();

    auto* buddy = make<IconValueCtl>("total_login_gift_icon_ctl", {1000, 100});
    buddy->initData(buddyRecord(2), 1, stage);
    buddy->openItemDesc();
    save("things_popup_buddy");
}

TEST_F(ThingsGallery, Rows) {
    auto* line = make<ItemIconCtlForSell>("shop_item_icon", {20, 595});
    auto goods = QVGoods::make(named("寒银灯刀"));
    goods->MoneyT = Money_Ingots, goods->Money = 80, goods->MoneyO = 100;
    line->setTreasureGoods(goods, stage);
    ItemSaleAttribute sale;
    sale.Item = named("灯花糕")->Guid, sale.NItem = 5, sale.Money = 70;
    make<ItemIconCtlForSell>("shop_item_icon", {20, 475})->setShopGoods(sale, stage);

    auto* hunt = make<CFarmHuntCtl>("hunt_unit", {470, 640});
    hunt->setData(2, "雾中鹿", 12, 7200, false, 3000);
    make<CFarmPlantRiceCtl>("plant_rice_unit", {480, 434})->setData(1, "夜米", 5, false, 500);
    make<CFarmPlantVegtableCtl>("plant_vegtable_unit", {735, 434})->setData(7, "露菜", 9, true, 20);
    // Three fields are open and the fourth can be added. The first gets 300 seconds, the second is
    // ripe and the others get 0.
    for (int i = 0; i < 4; ++i) {
        auto* field = make<CFarmlandUnitCtl>("farmland_unit", {20 + float(i) * 155, 280});
        field->setOpend(i < 3);
        field->setExpandAvailable(i == 3);
        field->setPlant("ui/image/home/crop5.png");
        // Waits for the crop's picture, so the seconds are set on a field that already shows it.
        surface.untilLoaded();
        field->setLastSecs(i == 0 ? 300 : i == 1 ? CFarmlandUnitCtl::kRipe : 0);
    }
    for (unsigned i = 0; i < 2; ++i) {
        auto* miner = make<MinerCtl>("miner_unit", {20 + float(i) * 240, 30});
        miner->initData(theAtt.MinerData[i * 2 + 1], i * 2 + 1, 50);
        if (i == 1) miner->setDouble(2);
        auto* gift = make<ContributionCtl>("guild_contribution_unit", {500 + float(i) * 240, 25});
        gift->initData(theAtt.GuildContributions[i], i);
        gift->setEnable(i == 0);
    }
    make<MinerFielCtl>("mine_field", {1180, 20})->setDouble(3);
    make<ActivityUnitBtn>("activity_btn", {1030, 555})
        ->setData(1, "每日签到", "ui/image/icon/item/scroll4.png", "");
    auto* vip = make<ActivityUnitBtn>("activity_btn1", {1060, 480});
    vip->setDataAndType("贵客", 3);
    vip->setVipPic(3);
    vip->setChosen(true);
    make<KitchenRobUnitCtl>("kitchen_rob_unit", {1040, 370})->setData("沈青梧", 32, true, true);
    auto* place = make<CCeremonyIconCtl>("ceremony_icon_unit", {1000, 220});
    place->setIcon("ui/image/head/mute_monk.png");
    place->setName("哑僧");
    auto* point = make<SkySoulPointUnit>("sky_soul_point", {1130, 230});
    point->setData(0);
    point->setValid(true);
    auto* chart = make<globalBossChartLable>("common_label_dq1", {960, 170});
    chart->setName("沈青梧");
    chart->setChart("128万");
    save("rows");
}

TEST_F(ThingsGallery, MissionsAndRecipes) {
    const auto& records = theAtt.List<MissionAttribute>().Records();
    // More than four records keep the indexes 0, 1, 2 and the last apart, which the rows below
    // rely on.
    ASSERT_GT(records.size(), 4u);
    auto subject = std::make_shared<Missions>();
    for (size_t i = 0; i < 2; ++i) subject->accept(records[i]->ID, records[i].get());
    // Makes three cases: record 0 is accepted and payable, 1 is just accepted, 2 is just offered.
    subject->payable = {records[0]->ID};
    subject->offered = {records[2]->ID};
    hero->AddSubject(subject);
    hero->FinishLoad();
    // The rows are given nothing but an id, so they must find this subject through the hero.
    ASSERT_EQ(hero->get_Mission(), subject);
    for (size_t i = 0; i < 2; ++i)
        EXPECT_TRUE(make<MissionListUnit>("mission_list_unit", {30, 620 - float(i) * 70})
                        ->initWithMissionAttId(records[i]->ID));
    // A mission that is offered but not accepted gets no row in the list.
    EXPECT_FALSE(make<MissionListUnit>("mission_list_unit", {30, 480})
                     ->initWithMissionAttId(records[2]->ID));
    // Tracking is wider than the list: the offered mission and the last record, which is neither
    // accepted nor offered, get a row as well.
    const size_t tracked[] = {0, 1, 2, records.size() - 1};
    for (int i = 0; i < 4; ++i) {
        auto* row = make<MissionTrackListUnit>("mission_track_unit", {460, 610 - float(i) * 80});
        EXPECT_TRUE(row->initWithMissionAttId(int(records[tracked[i]]->ID)));
        EXPECT_TRUE(row->visible());
    }
    float x = 30;
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records()) {
        // x takes 30, 306 and 582 and ends the loop at 858, so at most three recipes are drawn.
        // Only the first is below 200 and appears as one that can be cooked.
        if (x > 600) break;
        auto* row = make<RecipeCtl>("kitchen_recipe", {x, 10});
        row->initData(recipe.get());
        row->setRecipeCounts(x < 200 ? 2 : 0);
        row->setValidMaterial(1, x < 200);
        row->setVailedCook(x < 200);
        row->setDirecctBtnVisible(x < 200);
        x += 276;
    }
    auto* store = make<StoreGoodsInfoCtl>("storeGoodsCtrl", {960, 420});
    // The icon is a child that came with the store control, so it is fetched by its tag and cast.
    dynamic_cast<ItemIconCtl*>(store->childByTag(4))->setItemAtt(named("六品萤石"), 0);
    save("rows_missions");
}

} // namespace
