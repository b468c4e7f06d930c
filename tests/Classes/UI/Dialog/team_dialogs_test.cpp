/*
 * Checks the dialogs for attributes, hiring and dungeon sweeps. Tests set the hero's values
 * silently, press a button through its named callback and compare labels or the requests sent.
 * Calling asked() returns the requests collected since the last call, so it is also called just to
 * discard them. A sweep runs on passing frames and needs pings from the server to go on, which the
 * tests supply.
 */
#include "Classes/UI/Controller/wheel_scroll.h"
#include "Classes/UI/Dialog/companions/buddy_exchange_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/equipment/role_att_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/messages.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/subject/dungeons_subject.h"
#include "tests/Classes/UI/Dialog/main_display.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_on_map.h"

#include <iterator>
#include <sstream>

using namespace Hollowmere;

namespace {

class TeamDialogs : public HeroOnMap {
protected:
    TeamDialogs() {
        display = createMainDisplay(scene);
        surface.frames(10);
        asked();
    }

    // A missing label yields "none", so the comparison fails with a readable text instead of a
    // null access.
    static std::string text(pane::Node* node, int tag) {
        auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(node, tag);
        return label ? label->text() : "none";
    }
    template <class Dialog>
    static void press(Dialog* dialog, const char* callback) {
        (dialog->*dialog->getMenuSelectorFunc(callback))(nullptr);
    }
    // Adds the buddy on the client only, without a request, so it does not show up in asked().
    void hire(uint32_t place, bool fired = false) {
        const auto buddy = QVBuddyUnit::make();
        buddy->Initialize(hero, buddyRecord(place));
        hero->Buddy_Add__(buddy, fired);
    }

    CMainGameLayer* display;
};

TEST_F(TeamDialogs, ThePanelShowsTheGainByEachPoint) {
    const REF<BuddyAttribute> role(new BuddyAttribute);
    const auto set = [&](int kind, int value, int bonus) {
        // Kinds count from 1, the pairs from 0.
        role->BD.pairs[size_t(kind) - 1] = {value, bonus};
    };
    set(BattleData_MaxLife, 3'000'000, 100);
    set(BattleData_Strenth, 3, 500);
    set(BattleData_Dexterity, 8, 0);
    set(BattleData_PhysicDamage, 50, -1000);
    set(BattleData_PhysicDefence, 5, 0);
    set(BattleData_AtkFirst, 1, 0);
    RoleAttLayer* panel = display->getRoleAttLayer();
    ASSERT_TRUE(panel);
    panel->refresh(role.get());
    // A refresh without a role must keep what is shown: the labels are compared only after it.
    panel->refresh(nullptr);
    // The bonus counts in thousandths: 3,000,000 with a bonus of 100 shows 3,300,000. Multiplying
    // by 1100 first would give 3.3 billion, more than a 32-bit int can hold.
    const std::pair<int, const char*> labels[] = {
        {11202, " 3300000"}, {11203, " 8"},  {11204, " 40"}, {11206, " 3"},
        {11211, " 4"},       {11213, " 33"}, {11215, " 8"},  {11218, " 0"},
    };
    for (const auto& [tag, shown] : labels) EXPECT_EQ(text(panel, tag), shown) << tag;
}

TEST_F(TeamDialogs, OffersBuddiesThatCanBeHired) {
    BuddyExchangeLayer* exchange = display->getBuddyExchangeLayer();
    ASSERT_TRUE(exchange);
    auto* cards = NodeUtil::getDeepChildByTag<CommonPageScroll>(exchange, 11303);
    // The list starts with a Guid made up for the test, which has no record and must not produce a
    // card.
    std::vector<_GUID> all{_GUID{1, 2, 3, {}}};
    for (const auto& record : theAtt.List<BuddyAttribute>().Records()) all.push_back(record->Guid);
    hire(0);
    hire(1, true);
    hero->ModifySingleValue(SingleValue_BuddyRank, 0, ValueChanged_Silent);
    hero->ChgCurrency(Money_Paper, 3000, ValueChanged_Silent);
    display->openBuddyExchangeDialog(&all);
    ASSERT_EQ(cards->getUnitCounts(), 3u) << "without hired, higher-ranked and unavailable buddies";
    const auto button = [&](unsigned card) {
        return NodeUtil::getDeepChildByTag<CMenuTTFLabel>(cards->getUnit(card), 2);
    };
    EXPECT_TRUE(button(0)->enabled());
    EXPECT_FALSE(button(1)->enabled()) << "a rank above the hero's";

    // Six more join the one hired at the start. The fired one does not count, so seven places are
    // taken and the next request is for the eighth.
    for (uint32_t i = 4; i < 10; ++i) hire(i);
    auto* first = dynamic_cast<CommonLayer*>(cards->getUnit(0));
    asked();
    press(first, "HireOrFireCallback");
    EXPECT_EQ(asked(), "HireBuddy ") << "the eighth";
    hire(10);
    // The card is fetched again after the hiring and not reused, as the list may have been
    // rebuilt.
    first = dynamic_cast<CommonLayer*>(cards->getUnit(0));
    press(first, "HireOrFireCallback");
    EXPECT_EQ(asked(), "") << "there is no room";

    const std::vector<_GUID> here{buddyRecord(0)->Guid};
    EXPECT_FALSE(exchange->setBuddies(&here)) << "no buddy is left to show";
}

TEST_F(TeamDialogs, ASweepEndsAfterTheSelectedRoundsOrWithoutStamina) {
    openMap({"..........", "..........", ".........."},
            {"50;50' BID='1' MaxChallenge='9' ExpendStamina='5",
             "90;50' BID='2' MaxChallenge='9' ExpendStamina='10"});
    DungeonSweepLayer* sweep = display->getDungeonSweepLayer();
    ASSERT_TRUE(sweep);
    auto* picker = NodeUtil::getDeepChildByTag<WheelScroll>(sweep, 80307);
    // The picker's index is one less than the rounds, and stamina limits them: index 9 with 12
    // stamina at 5 a round gives 2, not 10. Monster 2 costs 10, so 9 stamina allows none.
    const struct {
        int picked, stamina, rounds;
        uint32_t monster = 1;
    } cases[] = {{9, 5, 1}, {9, 12, 2},    {9, 100, 10}, {0, 100, 1},
                 {4, 4, 0}, {2, 10, 1, 2}, {4, 9, 0, 2}};
    for (const auto& [picked, stamina, rounds, monster] : cases) {
        hero->ModifySingleValue(SingleValue_Stamina, stamina, ValueChanged_Silent);
        display->pushCenterUI(sweep);
        sweep->OnShow(placed(monster), nullptr);
        picker->SetChoose(picked);
        asked();
        press(sweep, "AttackCallback");
        // Simulates 26 seconds of 30 frames, enough for ten rounds to be requested. Without the
        // pings the connection would look dead.
        for (int second = 0; second < 26; ++second) {
            surface.frames(30);
            receive(PacketId::Ping, NetPacket_Ping()); // the server lives
        }
        std::istringstream requests(asked()); // includes keep-alive requests
        // Splits the requests at blanks and counts only the word "Sweep", so other requests do not
        // disturb the result.
        EXPECT_EQ(std::count(std::istream_iterator<std::string>(requests), {}, "Sweep"), rounds)
            << picked << ' ' << stamina;
        const auto* start = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(sweep, 80304);
        for (int ping = 0; ping < 50 && !start->enabled(); ++ping)
            receive(PacketId::Ping, NetPacket_Ping()); // all is answered
        // False means that no sweep was running any more; it must have ended by itself.
        EXPECT_FALSE(sweep->CancelAttack());
        answer(2);
    }

    // The last case leaves monster 2 and index 4 selected. Five rounds at 10 cost exactly 50, so a
    // lack of stamina cannot be what ends this sweep.
    hero->ModifySingleValue(SingleValue_Stamina, 50, ValueChanged_Silent);
    press(sweep, "AttackCallback");
    surface.frames(30 * 3);
    tell("体力不足");
    surface.frames(30 * 3);
    EXPECT_FALSE(sweep->CancelAttack()) << "a refusal has ended it";
}

TEST_F(TeamDialogs, TheRoundsForAQuestDoNotReplaceThePlayersChoice) {
    const auto missions = std::make_shared<Missions>();
    hero->AddSubject(missions);
    hero->FinishLoad();
    openMap({"..........", "..........", ".........."},
            {"50;50' BID='1' MaxChallenge='9' ExpendStamina='5"});
    DungeonSweepLayer* sweep = display->getDungeonSweepLayer();
    auto* picker = NodeUtil::getDeepChildByTag<WheelScroll>(sweep, 80307);
    // Starting the sweep makes the picked value the player's choice. Cancelling must return true,
    // which shows that it was running, and clears the way for the next OnShow().
    const auto pickAndSweep = [&](int picked) {
        picker->SetChoose(picked);
        press(sweep, "AttackCallback");
        EXPECT_TRUE(sweep->CancelAttack());
    };
    hero->ModifySingleValue(SingleValue_Stamina, 100, ValueChanged_Silent);
    display->pushCenterUI(sweep);
    sweep->OnShow(placed(1), nullptr);
    pickAndSweep(4);

    const REF<MissionPurpose_KillMonster> victory(new MissionPurpose_KillMonster);
    victory->NPC = person()->Guid;
    // One victory is wanted, so the dialog proposes index 0, a single round.
    victory->Count = 1;
    missions->accept(1);
    missions->get_Missions().front()->Attribute->Purpose = victory;
    sweep->OnShow(placed(1), nullptr);
    EXPECT_EQ(picker->getChoose(), 0);
    pickAndSweep(0);
    // The quest is now payable and needs no more fights. The picker returns to 4, the choice made
    // before the quest, although the last sweep ran with 0.
    missions->payable = {1};
    sweep->OnShow(placed(1), nullptr);
    EXPECT_EQ(picker->getChoose(), 4);
}

} // namespace
