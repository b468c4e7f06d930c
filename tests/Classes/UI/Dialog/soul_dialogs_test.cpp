/*
 * Checks the dialogs of the hero's home by feeding them server packets and reading their controls.
 * Packets go through receive() or tell() and change the home subject or an open dialog; frames
 * then let animations run before labels, buttons and page counts are compared. Much of it concerns
 * the life soul reels, whose lever is disabled while they turn and enabled again when the player
 * may pull.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Dialog/home_souls/life_soul_layer.h"
#include "Classes/UI/Dialog/home_souls/life_soul_reel.h"
#include "Classes/UI/Dialog/home_souls/sky_soul_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/home_subject.h"
#include "engine/sprite.h"
#include "tests/Classes/unit/hero_on_map.h"

using namespace Hollowmere;

namespace {

class SoulDialogs : public HeroOnMap {
protected:
    // The buildings are raised to level 45 before the display exists, and whatever the display
    // opens at first is closed, so a test starts with no dialog but the one it opens itself.
    SoulDialogs() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        home = hero->get_Home();
        for (auto& building : home->Buildings) building.Level = 45;
        display = CMainGameLayer::create(scene);
        display->closeAllUI(true);
        surface.frames(10);
    }
    void tell(HomeFuncEvent event, int value) {
        receive(PacketId::Home, NetPacket_4Int({event, value, 0, 0}));
    }
    /** The seconds until the player can pull again; 60 if that never happens. */
    float secondsOfPlay(CHomeLifeSoulLayer& dialog) {
        // Play is measured in steps of 0.1 seconds. The cap of 60 ends the loop for a lever that
        // stays disabled, and it lies above the longest time the cases accept, so such a reel
        // fails the upper bound.
        constexpr float kFrame = 0.1f, kMost = 60;
        auto* lever = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(&dialog, 14906);
        // The reels must already be turning when this is called. With animations off the lever is
        // enabled at once and this check would fail.
        EXPECT_FALSE(lever->enabled());
        float seconds = 0;
        for (; !lever->enabled() && seconds < kMost; seconds += kFrame) surface.frames(1, kFrame);
        return seconds;
    }

    std::shared_ptr<QVHomeSubject> home;
    CMainGameLayer* display;
};

TEST_F(SoulDialogs, ReelsAlwaysStop) {
    ASSERT_TRUE(display->openLifeSoulDialog());
    CHomeLifeSoulLayer& dialog = *display->getLifeSoulLayer(true);
    // A case plays a series and then single turns, which arrive before any frame has passed and so
    // have to wait for the series. The time is taken for both together: an empty series alone
    // lasts 1 to 2 seconds, but 8 to 13 when one turn follows it.
    const struct {
        std::vector<uint8_t> row; // of turns
        std::vector<int> singles;
        float least, most; // seconds
    } cases[] = {
        {{0x11, 0x62, 0x00}, {}, 2, 3},
        {{}, {}, 1, 2},
        {{0xFF, 0x7F}, {}, 1, 3},
        {{}, {0x31}, 8, 13}, // a single turn after a series is animated normally
        {std::vector<uint8_t>(21, 0x01), {0xFF, 0}, 10, 25},
    };
    for (const auto& [row, singles, least, most] : cases) {
        NetPacket_LifeSoulPushTimes packet;
        packet.results = row;
        dialog.Push20Times(packet);
        for (const int single : singles) tell(Home_LifeSoulPull, single);
        const float seconds = secondsOfPlay(dialog);
        EXPECT_GE(seconds, least) << row.size();
        EXPECT_LE(seconds, most) << row.size();
    }
    // Hiding the dialog during a turn must not leave the lever disabled: it is enabled as soon as
    // the dialog is shown again, without a frame in between.
    tell(Home_LifeSoulPull, 0x32);
    dialog.setVisible(false);
    dialog.setVisible(true);
    auto* lever = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(&dialog, 14906);
    EXPECT_TRUE(lever->enabled());

    // With animations off, the player waits neither for a series nor for the turn after it.
    NodeUtil::getDeepChildByTag<CheckBoxButton>(&dialog, 14966)->setChecked(false);
    NetPacket_LifeSoulPushTimes packet;
    packet.results = {0x11, 0x62};
    dialog.Push20Times(packet);
    tell(Home_LifeSoulPull, 0x31);
    EXPECT_TRUE(lever->enabled());
}

TEST_F(SoulDialogs, AReelWithoutTicksOrRoomStaysEmpty) {
    const pane::Own<LifeSoulCasinoUnitCtl> still =
        pane::Own<LifeSoulCasinoUnitCtl>::adopt(new LifeSoulCasinoUnitCtl);
    // There are two ways to get no units: a tick value too small to turn the reel, and a height of
    // 0 with an ordinary tick value. In both, getEndUnit() has to return null instead of a unit.
    still->setContentSize({100, 100});
    still->init(0.0005f);
    EXPECT_FALSE(still->getEndUnit());
    EXPECT_FALSE(still->setData(3, 0));
    still->setContentSize({100, 0});
    still->init(50);
    EXPECT_FALSE(still->getEndUnit());
}

TEST_F(SoulDialogs, TheLastPointOpensTheNextConstellation) {
    const auto last = int(theAtt.SkySoul_BD.size()) - 1;
    // Sets the bits of all points before the last one; with last = 15 the mask is 0x7FFF. The cast
    // keeps the shift in 64 bits, since an int could not hold the higher points.
    home->Souls.SkySoulBit = (uint64_t(1) << last) - 1;
    ASSERT_TRUE(display->openSkySoulDialog());
    auto* pages =
        NodeUtil::getDeepChildByTag<CommonPageScroll>(display->getSkySoulLayer(true), 14401);
    const auto before = int(pages->getPageCounts());
    EXPECT_EQ(before, last / 8 + 1);
    tell(Home_SkySoulPoint, last);
    // A page holds eight points. If the last index is 15, there are 15 / 8 + 1 = 2 pages before it
    // is reached and 16 / 8 + 1 = 3 afterwards.
    EXPECT_EQ(int(pages->getPageCounts()), (last + 1) / 8 + 1);
    // This event with the value 200 must not move the next point, which stays just behind the end
    // of the table.
    tell(Home_SkySoul2Point, 200);
    EXPECT_EQ(home->GetNextPointIndex(), last + 1);
}

TEST_F(SoulDialogs, ASeriesOfTurnsEndsWithTheWholePrize) {
    ASSERT_TRUE(display->openLifeSoulDialog());
    CHomeLifeSoulLayer& dialog = *display->getLifeSoulLayer(true);
    auto* animated = NodeUtil::getDeepChildByTag<CheckBoxButton>(&dialog, 14966);
    auto* amount = NodeUtil::getDeepChildByTag<IconValueCtl>(&dialog, 14960);
    auto* lever = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(&dialog, 14906);
    NetPacket_LifeSoulPushTimes row;
    row.results = {0x11, 0x62};
    int won = 0;
    for (const bool isAnimated : {true, false}) {
        animated->setChecked(isAnimated);
        dialog.Push20Times(row);
        // The packet carries the new total, not the gain: 71 in the first pass and 142 in the
        // second. It arrives while the animated series still runs, so the amount is compared only
        // after the lever is enabled again.
        tell(Home_LifeSoul, won += 71);
        if (isAnimated) secondsOfPlay(dialog);
        EXPECT_TRUE(lever->enabled());
        EXPECT_EQ(amount->value(), won);
    }
}

TEST_F(SoulDialogs, StatisticsAndPriceFollowAPullWithoutAnimation) {
    hero->ModifySingleValue(SingleValue_VipLevel, 12, ValueChanged_Silent);
    hero->update(0);
    ASSERT_TRUE(display->openLifeSoulDialog());
    CHomeLifeSoulLayer& dialog = *display->getLifeSoulLayer(true);
    NodeUtil::getDeepChildByTag<CheckBoxButton>(&dialog, 14966)->setChecked(false);
    auto* life = NodeUtil::getDeepChildByTag<BDValueCtl>(&dialog, 14940);
    auto* price = NodeUtil::getChildByTag<CTTFLabel>(*dialog.childByTag(14958), 1);
    const int before = life->value();
    EXPECT_EQ(price->text(), "100");

    // The count is written straight into the subject, without a packet. After the following pull
    // the price label has to show 0 instead of 100.
    home->LifeSouls.PaidPulls = 1000;
    dialog.Push20Times({});
    NetPacket_LifeSoulLevExp taught;
    taught.level = 2;
    receive(PacketId::LifeSoulLevExp, taught);
    tell(Home_LifeSoulPull, 0x01);
    // The hero has to recalculate and the dialog needs some frames before the labels are read.
    // Level 2 is worth one ValuePerLevel more than the value noted at the start.
    hero->update(0);
    surface.frames(5, 0.1f);
    EXPECT_EQ(life->value(), before + theAtt.LifeSoul_BD[0].ValuePerLevel);
    EXPECT_EQ(price->text(), "0");
}

TEST_F(SoulDialogs, TheLeverIsDisabledUntilTheAnswerOrATimeLimit) {
    home->LifeSouls.FreeChances = 5;
    ASSERT_TRUE(display->openLifeSoulDialog());
    auto* lever =
        NodeUtil::getDeepChildByTag<CMenuTTFLabel>(display->getLifeSoulLayer(true), 14906);
    lever->activate();
    EXPECT_FALSE(lever->enabled());
    // Fifty frames of 0.1 seconds make 5 seconds, after which the lever must be usable again
    // although the server has said nothing.
    surface.frames(50, 0.1f); // no answer comes
    EXPECT_TRUE(lever->enabled());
}

TEST_F(SoulDialogs, AReloadedHomeAddsItsStatistics) {
    NetPacket_EnableSubject packet;
    packet.name = "Home";
    // Level 3 in the document must reach the hero's own battle data as the MaxLife of entry 3,
    // without any dialog being open.
    packet.document = R"(<Home><L llev="3"/></Home>)";
    receive(PacketId::EnableSubject, packet);
    EXPECT_EQ(hero->get_EquipableUnit(0u)->LifeSoulBD.Get(BattleData_MaxLife).value,
              theAtt.LifeSoulUpLevs[3].MaxLife);
}

TEST_F(SoulDialogs, AnExpelledFireDoesNotReturnByItself) {
    // Each pass first makes the same person the host again, so the passes do not depend on each
    // other. Only an end event that names the host makes the home forget it as LastHost.
    for (const bool driven : {false, true}) {
        home->OnCemeterySynchClientData(Home_FireLives, 0, "乙");
        home->OnCemeterySynchClientData(Home_FireEnds, 0, driven ? "乙" : "");
        EXPECT_EQ(home->Cemetery.LastHost, XString(driven ? "" : "乙"));
    }
}

TEST_F(SoulDialogs, IgnoreInvalidAnswers) {
    // The lambdas capture nothing, so they convert to plain function pointers and one loop can
    // open the dialogs in turn.
    constexpr bool (*kOpeners[])(CMainGameLayer&) = {
        [](CMainGameLayer& on) { return on.openSkySoulDialog(); },
        [](CMainGameLayer& on) { return on.openEarthSoulDialog(); },
        [](CMainGameLayer& on) { return on.openLifeSoulDialog(); },
        [](CMainGameLayer& on) { return on.openMineFieldDialog(Mineral_ForgeStones); },
        [](CMainGameLayer& on) { return on.openCemeteryDialog(); },
        [](CMainGameLayer& on) { return on.openBuddyTrainDialog(); },
    };
    for (const auto& open : kOpeners) {
        ASSERT_TRUE(open(*display));
        // The values include both ends of int and the indices 63 and 64, on either side of the end
        // of a 64-bit mask. Nothing is compared afterwards: the test passes if handling the
        // packets and drawing the dialog survive them.
        for (const int value : {INT32_MIN, -1, 0, 63, 64, 0xFFFF, INT32_MAX}) {
            for (int event = Home_NewDay; event <= Home_TrainingMinutes; ++event) {
                receive(PacketId::Home, NetPacket_4Int({event, value, 0, value}));
                receive(PacketId::Cemetery, NetPacket_IntString(event, "乙"));
                receive(PacketId::HomeCemeteryInt, NetPacket_IntInt(event, value));
            }
            NetPacket_LifeSoulLevExp taught;
            // The cast keeps the low eight bits, so -1, 0xFFFF and INT32_MAX all become soul 255
            // and INT32_MIN becomes 0. Level and experience keep 32 bits, where -1 is 4294967295.
            taught.soul = uint8_t(value);
            taught.level = taught.experience = uint32_t(value);
            receive(PacketId::LifeSoulLevExp, taught);
            receive(PacketId::TrainBuddy, NetPacket_BuddyTrain(uint8_t(value), uint8_t(value), {}));
            surface.frames(3, 0.1f);
        }
        display->closeAllUI(true);
    }
}

} // namespace
