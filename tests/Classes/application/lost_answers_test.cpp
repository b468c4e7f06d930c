/*
 * Cuts the connection after the server has carried out a request and before the client hears of
 * it, then checks that the return brings the client to the server's data. loseAnswer and goOn are
 * the two halves of that path: the first prepares the hero, sends and waits for the break, the
 * second answers the message and waits until play has resumed. The other tests reach the return
 * through a long stay in the background, a screen that is still loading and a login cut short.
 * They start with create(), since the helpers need a hero, and compare both sides with agree().
 */
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/connections.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/experience_subject.h"
#include "engine/clock.h"
#include "server/features/forging.h"
#include "tests/Classes/application/server_stage.h"

using namespace Hollowmere;

namespace {

/** The server handles a request, but the connection ends before the answer arrives. */
class LostAnswers : public ServerStage {
protected:
    // One row of the table. The cut is scripted under the name of asked, so ask has to send that
    // same request. A null told skips the check of the tip.
    struct Case {
        std::vector<std::string> orders; // orders that prepare the hero
        PacketId asked;
        std::function<void()> ask;
        const char* told = nullptr; // after the return
    };

    static _GUID companion(const char* name) {
        for (const auto& record : theAtt.List<BuddyAttribute>().Records())
            if (record->Name == name) return record->Guid;
        return {};
    }
    // Takes the first record, so the attribute data must hold at least one formation.
    static int32_t formation() {
        return int32_t(theAtt.List<FormationIntensifyAttribute>().Records()[0]->ID);
    }

    void loseAnswer(const Case& lost) {
        for (const std::string& words : lost.orders) order(words.c_str());
        // Both sides have to agree before the cut, or a difference left by the orders would later
        // look like a missed change.
        ASSERT_TRUE(agree()) << bothSides().difference();
        // Taken after the orders, so that they do not count as an effect of the request.
        const std::string before = serverState();
        // The fault has to be in the script before the request goes out.
        servers.script().Add(NameOf(lost.asked), {peers::Fault::Cut, 0, {}});
        lost.ask();
        Request::GhostSoulState(); // some requests have no answer that could be lost
        ASSERT_TRUE(surface.until([this] { return !application.get_Connected(); }));
        // A request that the server refuses leaves nothing to miss, and the row would pass without
        // testing the return.
        EXPECT_NE(serverState(), before) << "the request had no effect";
    }
    // Moves the clock between leaving and coming back, so that enterForeground() sees the absence
    // without the test waiting for it: 7200 seconds become 7,200,000 milliseconds. A negative
    // number stands for a clock that was set back. The system clock is in use again right
    // afterwards.
    void leaveFor(int seconds) {
        application.enterBackground();
        pane::Clock::set(pane::Clock::milliseconds() + seconds * 1000);
        application.enterForeground();
        pane::Clock::useSystem();
    }
    // The waits follow the order of the return: the message about the broken connection, the new
    // connection, then a main scene that no longer reports ComesBack(). Being connected is not
    // enough, because the return may still be under way at that moment.
    void goOn() {
        ASSERT_TRUE(surface.until([] { return question() != nullptr; }));
        EXPECT_TRUE(answer().starts_with("与游戏服务器的连接已断开"));
        ASSERT_TRUE(surface.until([this] { return application.get_Connected(); }));
        ASSERT_TRUE(surface.until(
            [this] { return application.get_MainGameScene() && !MainGameScene::ComesBack(); }));
        skipScreens();
    }
};

TEST_F(LostAnswers, AReconnectedClientGetsTheMissedChanges) {
    create();
    const std::string material =
        std::string("goods ") + peers::Forging::soulSlotMaterial()->Name.c_str() + " 50";
    // The rows run in this order on one hero and lean on each other: 石敢当 is dismissed before being
    // hired again, 柳三更 is added before being removed, and the guild is founded before the rows
    // that use it and dismissed last. In the first row 2 | 2 << 16 is 131074, because the shift
    // binds first, which puts 2 into both the low and the high 16 bits.
    const Case cases[] = {
        {{"level 60", "money 0 90000000", "money 1 90000", "value 24 50000", "companion 石敢当",
          "companion 阿灯"},
         PacketId::JoinFormation,
         [] { Request::JoinFormation(formation(), 2 | 2 << 16); }},
        {{}, PacketId::FireBuddy, [] { Request::FireBuddy(companion("石敢当")); }},
        {{}, PacketId::HireBuddy, [] { Request::HireBuddy(companion("石敢当")); }},
        {{}, PacketId::LeaveFormation, [] { Request::LeaveFormation(formation(), 2); }},
        {{},
         PacketId::BuyBackpackSlots,
         [] { Request::BuyBackpackSlots(3); },
         "断线前那笔已经付了，花了30元宝"},
        {{"money 2 500"},
         PacketId::BuyInArena,
         [] { Request::BuyInArena(0); },
         "断线前那笔已经付了，花了30鬼灵晶"},
        {{material}, PacketId::RaiseSoulSlots, [] { Request::RaiseSoulSlots(0, 1); }},
        {{}, PacketId::RaiseSoulSlots, [] { Request::RaiseSoulSlots(1, 0); }},
        {{}, PacketId::DrawGhostSouls, [] { Request::DrawGhostSouls(0); }},
        {{"goods 灯花糕 3"},
         PacketId::UseGoods,
         [] {
             // Throwing goods away costs nothing, so the expected tip says that the money is
             // unchanged, where the rows with a price name the sum that was paid.
             Request::UseGoods(NetPacket_WalletUseGoods(0, Wallet_Backpack,
                                                        NetPacket_WalletUseGoods::kThrowAway, 0));
         },
         "刚才断线了，钱没少，看看办成了没有"},
        {{}, PacketId::RaiseBuddyRank, [] { Request::RaiseBuddyRank(); }},
        {{}, PacketId::TakeSalary, [] { Request::TakeSalary(); }},
        {{"done 修修老屋"}, PacketId::RaiseBuilding, [] { Request::RaiseBuilding(0); }},
        {{"value 26 100000"}, PacketId::Home, [] { Request::Home(Home_SecondQueue, 0); }},
        {{"home 1 20"}, PacketId::Farmland, [] { Request::Farmland(Home_Plant, 0u, 0u); }},
        {{"home 0 45", "home 3 45", "souls 天 5000"},
         PacketId::Home,
         [] { Request::Home(Home_SkySoulPoint, 0); }},
        {{}, PacketId::FlipSkylampCard, [] { Request::FlipSkylampCard(1); }},
        {{}, PacketId::DoubleSkylamp, [] { Request::DoubleSkylamp(); }},
        {{}, PacketId::ExchangeCoins, [] { Request::ExchangeCoins(); }},
        {{}, PacketId::LoginAward, [] { Request::LoginAward(); }},
        {{}, PacketId::LevelGift, [] { Request::LevelGift(0); }},
        {{}, PacketId::ReturnCharge, [] { Request::ReturnCharge(0); }},
        {{}, PacketId::AddFriend, [] { Request::AddFriend("柳三更"); }},
        {{}, PacketId::RemoveSociety, [] { Request::RemoveSociety("柳三更"); }},
        {{}, PacketId::FoundGuild, [] { Request::FoundGuild("青灯会"); }},
        {{}, PacketId::GiveToGuild, [] { Request::GiveToGuild(0); }},
        {{"guild contribution 5000"},
         PacketId::GuildLottery,
         [] { Request::GuildLottery(); },
         "断线前那笔已经付了，花了400鬼盟贡献"},
        {{}, PacketId::JoinCeremony, [] { Request::JoinCeremony(""); }},
        {{}, PacketId::GuildAnnouncement, [] { Request::GuildAnnouncement("灯火长明"); }},
        {{}, PacketId::DismissGuild, [] { Request::DismissGuild(); }},
    };
    for (const Case& lost : cases) {
        SCOPED_TRACE(NameOf(lost.asked));
        loseAnswer(lost);
        // A failed ASSERT leaves only the helper it stands in, so the test has to stop itself here
        // and after goOn().
        if (HasFatalFailure()) return;
        const auto hero = application.get_LeadPlayer();
        goOn();
        if (HasFatalFailure()) return;
        // The tip may come some frames after play has resumed, hence a wait and not a single
        // comparison.
        if (lost.told) EXPECT_TRUE(surface.until([&] { return tip() == lost.told; })) << tip();
        EXPECT_EQ(application.get_LeadPlayer(), hero)
            << "the hero object is kept for its listeners";
        EXPECT_TRUE(agree()) << bothSides().difference();
    }
}

TEST_F(LostAnswers, EverythingIsReadAnewAfterALongAbsence) {
    create();
    const auto hero = application.get_LeadPlayer();
    const auto companion = QVBuddyUnit::make(); // hired by a scroll whose request was lost
    // The server knows nothing of this companion, so the agree() at the end can succeed only if
    // the client's data gives way to the server's.
    EXPECT_TRUE(companion->Initialize(hero, theAtt.List<BuddyAttribute>().Records()[0].get()) &&
                hero->Buddy_Add__(companion, false));
    // A minute away keeps the connection. Two hours away, or a clock that went back by two hours,
    // makes the client come back and read everything again.
    for (const int seconds : {60, 7200, -7200}) {
        leaveFor(seconds);
        surface.frames(1);
        const bool stays = application.get_Connected() && !MainGameScene::ComesBack();
        EXPECT_EQ(stays, seconds == 60) << seconds;
        EXPECT_TRUE(surface.until(
            [this] { return application.get_Connected() && !MainGameScene::ComesBack(); }));
    }
    EXPECT_TRUE(agree()) << bothSides().difference();
}

/** The loading goes on, and then everything is read anew. */
TEST_F(LostAnswers, TheGameMayBeLeftWhileAScreenLoads) {
    create();
    // A slow answer stretches the return, so that the loading screen can close and the next scene
    // can start while it is still going on.
    servers.script().Add(NameOf(PacketId::ComeBack), {peers::Fault::Delay, 1000, {}});
    for (const char* way : {"place wugang.scene 300 270", "fight battle-weidu.scene 提灯小鬼"}) {
        SCOPED_TRACE(way);
        const auto hero = application.get_LeadPlayer();
        order(way);
        ASSERT_TRUE(surface.until([] { return LoadingLayer::isShown(); }));
        // Earlier connections have logged the same success line, so the log is emptied for the
        // search below to find only the new one.
        log().clear();
        constexpr int kLong = 200; // frames, in which a connection is made
        // Holds the loading screen until the return has begun. The count is a way out if it never
        // does: it grows only while ComesBack() is false, and the 201st such call ends the wait.
        LoadingLayer::current()->m_waitCondition = [frames = 0](int&, int&) mutable {
            return MainGameScene::ComesBack() || ++frames > kLong;
        };
        leaveFor(7200);
        ASSERT_TRUE(surface.until([] { return !LoadingLayer::isShown(); }));
        surface.frames(3);
        // Only the second way leads into a fight; for the map the cast gives null and nothing has
        // to be left.
        if (auto* fight = dynamic_cast<FightScene*>(loop().runningScreen())) fight->Leave();
        ASSERT_TRUE(surface.until(
            [] { return log().find("connect server succeeded") != std::string::npos; }));
        bool isAnswered = false;
        WhenAllIsAnswered([&isAnswered] { isAnswered = true; });
        // Both conditions count: answers may still be outstanding when the return is over, and
        // comparing too early would show differences that are about to vanish.
        ASSERT_TRUE(surface.until([&] { return isAnswered && !MainGameScene::ComesBack(); }));
        skipScreens();
        EXPECT_EQ(application.get_LeadPlayer(), hero) << "its listeners would hear nothing";
        EXPECT_TRUE(agree()) << bothSides().difference();
    }
    const auto lamp = heroSubject<QVAccumulateExperience>();
    ASSERT_TRUE(lamp);
    // Less than 300 of the full time may have passed. A remaining time worked out from the clocks
    // of two different sides would miss this range by far.
    EXPECT_GT(lamp->get_RemanentTime(), lamp->get_MaxTime() - 300) << "the clocks differ by years";
}

TEST_F(LostAnswers, AHeroWhoIsLoadedComesOntoTheMapWithoutAConnection) {
    create();
    application.SwitchTo_LoginScene(false);
    surface.frames(1);
    application.loginGameServer("account", "secret");
    ASSERT_TRUE(surface.until([] { return LoadingLayer::isShown(); }));
    bool isLoaded = false;
    // The screen stays until the test sets isLoaded, which makes sure that the connection is lost
    // before the hero comes onto the map.
    LoadingLayer::current()->m_waitCondition = [&](int&, int&) { return isLoaded; };
    application.loseGameConnection();
    surface.frames(3);
    isLoaded = true;
    goOn();
    EXPECT_TRUE(agree()) << bothSides().difference();
}

} // namespace
