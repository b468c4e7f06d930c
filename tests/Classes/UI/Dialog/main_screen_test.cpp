/*
 * Drives the game's main screen through a simulated surface and checks which dialogs, areas, bars
 * and buttons are visible, where they stand and who takes a touch. The fixture builds the display
 * in the scene of HeroStage; tests then act on the display or on its hero, let frames pass with
 * wait(), and look nodes up by tag. Animations advance only while frames run, so an assertion
 * without a wait before it checks what must hold at once. The last fixture also saves pictures at
 * several screen shapes and checks the drawn nodes against the visible area.
 */
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/message_place.h"
#include "Classes/UI/Dialog/main_screen/new_level.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/player_unit.h"
#include "engine/menu.h"
#include "tests/Classes/UI/Dialog/main_display.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_stage.h"

#include <set>

using namespace Hollowmere;
using pane::Node;
using pane::Rect;
using pane::Vec2;
using testing::ElementsAre;

namespace {

class MainScreenTest : public HeroStage {
protected:
    explicit MainScreenTest(int width = 640, int height = 360) : HeroStage(width, height) {
        display = createMainDisplay(scene);
        surface.frames(30);
        asked();
    }

    // The fixture keeps an owning pointer for each dialog, so a test can still ask a dialog for
    // its visibility or depth after the display has closed it.
    Node* dialog() {
        dialogs.push_back(pane::pooled<CommonLayer>());
        return dialogs.back();
    }
    // Counts 30 frames to the second and adds two, so that an action of exactly that length has
    // finished: wait(1) runs 32 frames.
    void wait(float seconds) { surface.frames(int(seconds * 30) + 2); }
    // Searches all descendants of the display. A missing tag, or a node of another type, is
    // recorded as a failure but does not stop the test, and null comes back; callers use the
    // result unchecked, so the tag must exist.
    template <class Control = Node>
    Control* part(int tag) {
        auto* found = NodeUtil::getDeepChildByTag<Control>(display, tag);
        EXPECT_TRUE(found) << tag;
        return found;
    }
    std::string text(int tag) { return part<CTTFLabel>(tag)->text(); }
    /** Raises the hero's level, which opens functions. */
    void rise(int level) {
        hero->SingleValueChanged(SingleValue_HeroLevel, level, 0, ValueChanged_Shown);
    }
    // The id identifies a tip: adding the same id again must not give a second button. With inView
    // the tip belongs to the separate group under node 10000 instead of the column 5400.
    void addTip(int64_t id, bool inView = false) {
        auto tip = std::make_shared<QVTipinfoEntry>();
        tip->id = id;
        tip->kind = "nothing known";
        tip->text = "有新的消息";
        tip->flag = inView;
        hero->get_Tipinfo().AddTipinfo(tip, false);
    }
    // Asks only for each button's own flag, not for that of its parents, so buttons in a hidden
    // bar can still count. Tests that care check the bar as well.
    size_t shownButtons(Node* bar) {
        size_t shown = 0;
        for (const MainFuncBtn* button : FunctionButtonsOf(bar)) shown += button->visible();
        return shown;
    }

    CMainGameLayer* display;
    std::vector<pane::Own<Node>> dialogs;
};

TEST_F(MainScreenTest, StacksDialogs) {
    Node *low = dialog(), *full = dialog(), *top = dialog();
    display->pushCenterUI(low);
    display->pushFullscreenUI(full, CMainGameLayer::kChatAndTools);
    display->pushCenterUI(top, CMainGameLayer::kDefaultCorners & ~CMainGameLayer::kChat);
    EXPECT_FALSE(low->visible());
    EXPECT_TRUE(full->visible() && top->visible());
    EXPECT_TRUE(low->z() < full->z() && full->z() < top->z());
    // The corners are those that the open dialogs agree on: the middle one allows chat and tools,
    // the top one the default without chat, which leaves the tools.
    EXPECT_EQ(display->currentCorners(), unsigned(CMainGameLayer::kTools))
        << "not those of the lowest dialog";
    display->pushCenterUI(full);
    EXPECT_LT(full->z(), top->z()) << "it is open already";

    // Closing a dialog in the middle of the stack also closes what lies above it, and the dialog
    // below the fullscreen one is uncovered again.
    display->popTopmostUI(full);
    EXPECT_TRUE(low->visible());
    EXPECT_FALSE(full->visible() || top->visible());
    display->pushCenterUI(top);
    // The replacement is itself open, beneath the dialog to be replaced. It must stay open rather
    // than be closed together with the other, so that one back key then empties the stack.
    display->replaceCenterUI(low);
    EXPECT_TRUE(low->visible());
    EXPECT_FALSE(top->visible()) << "it was above the closed one";
    display->keyBack();
    EXPECT_FALSE(display->hasOpenDialogs());
    EXPECT_EQ(display->currentCorners(), unsigned(CMainGameLayer::kAllCorners));
}

TEST_F(MainScreenTest, HidesTheAreasThatADialogCovers) {
    // Each row gives the corners that a fullscreen dialog leaves free and the visibility expected
    // for nodes 4100, 4250, 4600 and 4500, in this order. For 4250 the buttons are counted instead
    // of asking the bar.
    const struct {
        unsigned corners;
        bool hero, functions, toggle, chat;
    } cases[] = {
        {CMainGameLayer::kNoCorner, false, false, false, false},
        {CMainGameLayer::kChatAndTools, false, false, true, true},
        {CMainGameLayer::kDefaultCorners, true, true, true, true},
    };
    for (const auto& [corners, panel, functions, toggle, chat] : cases) {
        Node* shown = dialog();
        display->pushFullscreenUI(shown, corners);
        wait(1);
        EXPECT_EQ(part(4100)->visible(), panel) << corners;
        EXPECT_EQ(shownButtons(part(4250)) > 0, functions) << corners;
        EXPECT_EQ(part(4600)->visible(), toggle) << corners;
        EXPECT_EQ(part(4500)->visible(), chat) << corners;
        display->popTopmostUI(shown);
    }
}

TEST_F(MainScreenTest, HidesAreasBelowAHighWindow) {
    for (const auto& [height, remain] : {std::pair{300.f, true}, std::pair{520.f, false}}) {
        Node* window = dialog();
        window->setContentSize({500, height});
        // For a window anchored in its middle this puts the top edge at 360, the height of the
        // stage. A height of 300 then reaches down to 60 and leaves the areas alone; 520 reaches
        // down to -160 and hides them.
        window->setPosition({390, 360 - height / 2});
        display->pushCenterUI(window);
        wait(1);
        EXPECT_EQ(part(4100)->visible(), remain) << height;
        EXPECT_EQ(shownButtons(part(4250)) > 0, remain) << height;
        display->popTopmostUI(window);
        wait(1);
        EXPECT_TRUE(part(4100)->visible() && shownButtons(part(4250))) << height;
    }
}

TEST_F(MainScreenTest, ButtonsOpenTheToolBars) {
    Node* bar = part(4610);
    EXPECT_FALSE(bar->visible());
    display->setFuncBtnOpenOrCloseShowChat(true);
    wait(1);
    EXPECT_TRUE(bar->visible() && part(4650)->visible());
    const auto buttons = ValidButtonsOf(bar);
    ASSERT_GT(buttons.size(), 1u);
    EXPECT_EQ(shownButtons(bar), buttons.size());
    // Buttons that are not valid must take no room, so valid neighbours stand exactly 92 apart, in
    // the order of the list.
    for (size_t i = 1; i < buttons.size(); ++i)
        EXPECT_EQ(buttons[i]->position().x - buttons[i - 1]->position().x, 92) << "no gaps";
    // Probes the bar every 40 units at height 30. A point passes if nothing takes the touch there,
    // or if the taker is the bar or one of its descendants; the climb through the parents ends at
    // null for a stranger.
    for (float x = 20; x < bar->contentSize().width; x += 40) {
        const Vec2 place = display->toLocal(bar->toWorld({x, 30}));
        const Node* taker = display->qkGetChildNodeFromPoint(place, kTouchChildren | kTouchClick);
        const bool isFree = !taker;
        while (taker && taker != bar) taker = taker->parent();
        EXPECT_TRUE(isFree || taker) << "something lies over the bar at " << x;
    }

    display->setFuncBtnOpenOrCloseShowChat(true);
    display->pushCenterUI(dialog());
    wait(1);
    EXPECT_FALSE(bar->visible()) << "a dialog folds the bar";
    display->closeAllUI(true);
    display->setFuncBtnOpenOrCloseShowChat(true);
    // No frame runs between opening the bar, covering it and closing everything, so the turning of
    // the toggle is interrupted at its start. It must still come to rest at 0.
    display->pushFullscreenUI(dialog(), CMainGameLayer::kNoCorner);
    display->closeAllUI(true);
    wait(1);
    EXPECT_EQ(part(4600)->rotation(), 0) << "closed, and looks like it";
}

/** On a phone and on a tablet. */
class MainScreenButtons : public MainScreenTest, public testing::WithParamInterface<int> {
protected:
    // GetParam() is static and the parameter is set before the fixture is constructed, so it can
    // be passed to the first base class although WithParamInterface is constructed later.
    MainScreenButtons() : MainScreenTest(640, GetParam()) {}
};

INSTANTIATE_TEST_SUITE_P(Heights, MainScreenButtons, testing::Values(360, 480));

TEST_P(MainScreenButtons, DoNotOverlap) {
    // Five tips are as many as show at once: with six, EachTipHasAButton finds six buttons and
    // only five visible. expectIn() demands every button of an open column.
    for (int64_t id = 1; id <= 5; ++id) addTip(id);
    const auto missions = std::make_shared<Missions>();
    hero->AddSubject(missions);
    for (const uint32_t quest : {1, 2})
        missions->accept(quest, theAtt.Find<MissionAttribute>(quest));
    display->getMissionTrackLayer()->updateMissionList(true);
    // Makes every button valid, whatever the hero's level, so that the bars are as full as they
    // can get. The places are then computed anew by arrangeFunctions().
    for (MainFuncBtn* button : display->allFuncBtns()) button->setValid(true);
    for (MainFuncBtn* button : FunctionButtonsOf(part(4250))) button->setVisible(true);
    part(4200)->setVisible(true);
    display->arrangeFunctions();
    // Presses the middle of every button that can be seen and returns the tags of those buttons. A
    // button is skipped if it or one of its ancestors is hidden: the climb stops at the hidden
    // node, and reaches null only when the whole chain is visible.
    const auto pressAll = [this](const std::string& state) {
        wait(1);
        std::set<int> pressed;
        for (MainFuncBtn* button : display->allFuncBtns()) {
            const Node* shown = button;
            while (shown && shown->visible()) shown = shown->parent();
            if (shown) continue;
            const pane::Size size = button->contentSize();
            const Vec2 middle =
                display->toLocal(button->toWorld({size.width / 2, size.height / 2}));
            const Node* taker =
                display->qkGetChildNodeFromPoint(middle, kTouchChildren | kTouchClick);
            // Remembered before the climb, because taker becomes null when the touch went to a
            // node outside the button, and the message has to name that node.
            const int takerTag = taker ? taker->tag() : 0;
            while (taker && taker != button) taker = taker->parent();
            EXPECT_TRUE(taker) << state << ": " << takerTag << " takes the press on "
                               << button->tag();
            pressed.insert(button->tag());
        }
        return pressed;
    };
    // pressAll() skips hidden buttons without complaint, so a bar that failed to open would pass
    // unnoticed. This makes sure that each button of the bar was really pressed.
    const auto expectIn = [](const std::set<int>& pressed, Node* bar) {
        for (const MainFuncBtn* button : FunctionButtonsOf(bar))
            EXPECT_TRUE(pressed.contains(button->tag())) << button->tag() << " is not shown";
    };
    expectIn(pressAll("closed"), part(4250));
    for (const int main : {4251, 4253, 4254}) {
        display->openColumn(main, true);
        expectIn(pressAll("column " + std::to_string(main)), display->secondBarOf(main)->node());
        // Closes the column and lets it fold before the next one opens; a column still moving
        // could take presses meant for its neighbour.
        display->openColumn(main, false);
        wait(1);
    }
    display->setFuncBtnOpenOrCloseShowChat(true);
    const std::set<int> open = pressAll("bars");
    expectIn(open, part(4610));
    expectIn(open, part(4650));
    for (const int main : {4614, 4617, 4618}) {
        display->secondBarOf(main)->open();
        expectIn(pressAll("row " + std::to_string(main)), display->secondBarOf(main)->node());
        display->closeScdBtns(true);
        wait(1);
    }
}

TEST_F(MainScreenTest, WalkingShowsTheListOfQuestsAgain) {
    const CMissionTrackLayer* quests = display->getMissionTrackLayer(true);
    // The column of rewards and the list of quests exclude each other: opening 5100 hides the
    // quests, and walking has to reverse both.
    display->openRewardScdTools(true);
    wait(1);
    ASSERT_TRUE(quests->isHidden() && part(5100)->visible());
    display->LookAtTown();
    wait(1);
    EXPECT_FALSE(quests->isHidden() || part(5100)->visible());

    display->setFuncBtnOpenOrCloseShowChat(true);
    display->LookAtTown();
    wait(1);
    EXPECT_TRUE(part(4610)->visible()) << "it is in nobody's way";
}

TEST_F(MainScreenTest, TheBackKeyClosesAColumnAndShowsTheQuests) {
    // Without a tip the button 4254 is hidden, and its column is one of the three opened below.
    addTip(1);
    for (const int main : {4251, 4253, 4254}) {
        display->openColumn(main, true);
        wait(1);
        display->keyBack();
        wait(1);
        EXPECT_FALSE(display->secondBarOf(main)->isOpen()) << main;
        EXPECT_FALSE(display->getMissionTrackLayer(true)->isHidden()) << main;
    }
}

TEST_F(MainScreenTest, RepeatedBackKeysDoNotDelayAClosingBar) {
    display->setFuncBtnOpenOrClose(true);
    wait(1);
    ASSERT_TRUE(display->toolBar().isOpen());
    // Each wait(0.3f) runs 11 frames, 33 in all. If every press began the closing anew, the bar
    // would have had only the last 11 frames to close.
    for (int press = 0; press < 3; ++press) {
        display->keyBack();
        wait(0.3f);
    }
    EXPECT_FALSE(display->toolBar().isOpen());
}

TEST_F(MainScreenTest, AnInterruptedHighlightLeavesTheButtonAsItWas) {
    auto* home = part<MainFuncBtn>(4200);
    home->setValid(true);
    // Interrupts the highlight after 10, 13 and so on up to 28 frames, to hit it in different
    // phases. The second tap starts a highlight over one that may still be running; an end state
    // taken from a half faded button would leave it hidden.
    for (int frames = 10; frames < 30; frames += 3) {
        // Closes the dialog that the previous round left open; under it the button would stay
        // hidden.
        display->closeAllUI(true);
        for (int tap = 0; tap < 2; ++tap) {
            display->DelayFunctionCallback(4200);
            surface.frames(frames);
        }
        wait(2);
        EXPECT_TRUE(home->visible()) << frames;

        display->DelayFunctionCallback(4200);
        surface.frames(frames);
        display->pushFullscreenUI(dialog(), CMainGameLayer::kNoCorner);
        wait(2);
        EXPECT_FALSE(home->visible()) << "it would cover the dialog's close button: " << frames;
    }

    display->closeAllUI(true);
    // Stopping the shaking in mid-turn must put the button upright at once, so no frame runs
    // between the stop and the check.
    home->setRunAction(true);
    surface.until([home] { return home->rotation() != 0; });
    home->setRunAction(false);
    EXPECT_EQ(home->rotation(), 0);
}

TEST_F(MainScreenTest, AButtonThatIsTappedWhileItShinesKeepsItsSize) {
    auto* home = part<MainFuncBtn>(4200);
    home->setValid(true);
    display->DelayFunctionCallback(4200);
    surface.until([home] { return home->scaleX() > 1; });
    surface.frames(25); // in the last beat
    EXPECT_GT(home->scaleX(), 1.05f);
    // The press arrives while the button is enlarged by its highlight. If that size were kept as
    // the normal one, releasing would restore more than 1.
    home->selected();
    surface.frames(2);
    home->unselected();
    wait(2);
    EXPECT_EQ(home->scaleX(), 1);
    home->selected();
    surface.frames(2);
    EXPECT_NE(home->scaleX(), 1) << "a press has its effect again";
}

TEST_F(MainScreenTest, ManyButtonsUseSeveralColumns) {
    // Makes the first buttons valid, as many as asked, opens the column and counts the buttons at
    // each x. The map sorts by x, so the heights come from left to right. Closing again lets the
    // next call arrange the buttons from the start.
    const auto columns = [this](int open) {
        const auto buttons = FunctionButtonsOf(part(5100));
        for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->setValid(int(i) < open);
        display->openRewardScdTools(true);
        wait(1);
        std::map<int, int> counts;
        for (const MainFuncBtn* button : ValidButtonsOf(part(5100)))
            ++counts[int(button->position().x)];
        display->openRewardScdTools(false);
        wait(1);
        EXPECT_FALSE(part(5100)->visible());
        std::vector<int> heights;
        for (const auto& [x, count] : counts) heights.push_back(count);
        return heights;
    };
    // Four buttons still fit into one column; a fifth splits them into three and two, not four and
    // one.
    EXPECT_THAT(columns(5), ElementsAre(3, 2));
    EXPECT_THAT(columns(4), ElementsAre(4));
}

TEST_F(MainScreenTest, ShowsTheValuesOfTheHero) {
    display->setMoney(99999);
    display->setGold(9999999);
    EXPECT_EQ(text(4108) + " " + text(4105), "99999 9999999");
    // The second argument is the new total, not a difference. Amounts turn to the short form at
    // 100000 for paper money and at 10000000 for ingots; one less, as set above, is written in
    // full.
    hero->ChgCurrency(Money_Paper, 100000, ValueChanged_Shown);
    hero->ChgCurrency(Money_Ingots, 10000000, ValueChanged_Shown);
    EXPECT_EQ(text(4108) + " " + text(4105), "10万 1000万");

    auto* bar = part<CProgressTimer>(4101);
    display->setExp(80, 100);
    wait(1);
    // A lower share than before means that a level was gained, so the bar first runs on to its end
    // and then rises from zero to 50. The call with a maximum of 0 must change nothing, and
    // certainly not divide by it.
    display->setExp(50, 100);
    display->setExp(1, 0);
    EXPECT_EQ(text(4109), "50.00%");
    wait(0.9f);
    EXPECT_GT(bar->percentage(), 90) << "a level was gained";
    wait(1.1f);
    EXPECT_NEAR(bar->percentage(), 50, 0.1);

    display->addBuff(1);
    display->addBuff(3);
    display->addBuff(8);
    // State n has the icon 6001 + n. Shown icons are packed from the left, 50 apart, so state 3
    // takes the second place, at 70, and not the fourth.
    EXPECT_EQ(part(6002)->position().x, 20);
    EXPECT_EQ(part(6004)->position().x, 70);
    EXPECT_FALSE(part(6001)->visible());
}

TEST_F(MainScreenTest, ButtonsOfNewFunctionsFlyToTheirPlaces) {
    EXPECT_FALSE(display->isMainBtnValid(4617));
    display->onHomeFuncOpend(HomeFuncClassify(22)); // earth souls
    EXPECT_FALSE(display->isFlying()) << "the notice is shown first";
    display->pushCenterUI(dialog());
    wait(3);
    EXPECT_FALSE(display->isFlying()) << "no flight while a dialog is open";
    display->closeTopmostUI();
    wait(0.6f);
    EXPECT_TRUE(display->isFlying());
    // Both are valid as soon as the flight begins: the function's own button 4902 and the main
    // button 4617, whose bar contains it. Cutting the flight short therefore loses neither.
    EXPECT_TRUE(display->isMainBtnValid(4617) && display->isMainBtnValid(4902));
    display->pushCenterUI(dialog());
    EXPECT_FALSE(display->isFlying()) << "the player's action has ended the flight";
    wait(1);
    EXPECT_FALSE(part(4610)->visible()) << "nothing lies above the dialog";
    display->closeAllUI(true);
    display->secondBarOf(4617)->open();
    wait(1);
    EXPECT_TRUE(part(4902)->visible()) << "in the bar of its main button";
    rise(60);
    // The new level opens many functions, whose buttons fly one after another; the long wait
    // covers them all.
    wait(22);
    EXPECT_FALSE(display->isFlying());
    EXPECT_TRUE(display->isMainBtnValid(5309) && display->isMainBtnValid(4802));
    EXPECT_FALSE(part(9615)->visible());
    rise(60);
    wait(2);
    EXPECT_FALSE(display->isFlying()) << "nothing opens twice";
}

TEST_F(MainScreenTest, AFunctionCanHaveTwoButtons) {
    constexpr unsigned kEquipment = 3, kRank = 20;
    // Gives two functions an opening level of 12 and closes all their buttons. Three tags are
    // expected back for the two functions, so one function has to open more than one button.
    for (const unsigned function : {kEquipment, kRank}) {
        theAtt.MainBtnOpenRules[function] = {.Level = 12};
        for (MainFuncBtn* button : display->allFuncBtns())
            if (button->getFuncClassify() == function) button->setValid(false);
    }
    rise(12);
    wait(20);
    EXPECT_FALSE(display->isFlying());
    for (const int tag : {4615, 5106, 5107}) EXPECT_TRUE(display->isMainBtnValid(tag)) << tag;
    display->openColumn(4251, false);
    wait(1);
    EXPECT_EQ(shownButtons(part(4610)), ValidButtonsOf(part(4610)).size());
    // Reads the attributes again, so that the rules changed above do not remain in theAtt for the
    // tests that follow.
    theAtt.Reload(true, true, true);
}

TEST_F(MainScreenTest, OpeningABarEndsAFlight) {
    rise(15);
    wait(2);
    ASSERT_TRUE(display->isFlying());
    for (int main : {4251, 4253, 4617, 4618}) display->secondBarOf(main)->open();
    display->toolBar().open();
    // Removes the movements at once, so no flight can end by arriving. The flight must not depend
    // on a final action that will never run.
    for (MainFuncBtn* button : display->allFuncBtns()) stopMoving(*button);
    EXPECT_FALSE(display->isFlying()) << "else the areas of the screen would never change again";
}

TEST_F(MainScreenTest, AButtonThatLandsEarlyOpensNoOtherBar) {
    rise(15);
    // Lands the buttons six times ahead of time, two seconds apart, so that an early landing meets
    // the next flights of the same level.
    for (int flight = 0; flight < 6; ++flight) {
        wait(2);
        display->landAll();
    }
    EXPECT_TRUE(display->isMainBtnValid(4253));
    EXPECT_FALSE(display->isMainBtnValid(4614)) << "all of its functions are still closed";
}

TEST_F(MainScreenTest, EachTipHasAButton) {
    EXPECT_FALSE(part(4254)->visible());
    for (int64_t id = 1; id <= 6; ++id) addTip(id);
    // A repeated id adds no button, and the tip in view goes to 10000, so the counts below are six
    // and one.
    addTip(1);
    addTip(9, true);
    EXPECT_TRUE(part(4254)->visible());
    EXPECT_EQ(FunctionButtonsOf(part(5400)).size(), 6u);
    EXPECT_EQ(shownButtons(part(5400)), 5u);
    EXPECT_EQ(shownButtons(part(10000)), 1u);

    const auto callsForAttention = [this] { return part(4254)->childByTag(10)->visible(); };
    hero->get_Tipinfo().DelTipinfo(2);
    EXPECT_TRUE(callsForAttention()) << "the others were not read yet";
    part<MainFuncBtn>(4254)->activate();
    EXPECT_FALSE(callsForAttention());

    FunctionButtonsOf(part(5400)).front()->activate();
    EXPECT_EQ(answer(), "有新的消息");
    // Tip 2 is already gone, so deleting an absent id must do no harm. Tip 9 remains, but it is
    // not in this column and does not keep the button 4254 visible.
    for (int64_t id = 1; id <= 6; ++id) hero->get_Tipinfo().DelTipinfo(id);
    EXPECT_FALSE(part(4254)->visible());
}

TEST_F(MainScreenTest, MessagesMoveAwayFromButtonsOfDialogs) {
    constexpr float kShort = 200, kLong = 700;
    Node* shown = dialog();
    display->pushFullscreenUI(shown, CMainGameLayer::kNoCorner);
    const Vec2 usual = placeForMessage(*display, kLong, false).middle;
    EXPECT_LT(usual.y, 40);
    auto* button = pane::pooled<pane::MenuItem>(pane::Link<pane::Object*>());
    button->setContentSize({300, 60});
    button->setPosition(usual);
    shown->addChild(button);
    // Over a button, a short message or one in several lines moves to the top of the screen, while
    // a long single line only moves up past the button. The button reaches 30 above its middle,
    // and the line's own height comes on top.
    EXPECT_TRUE(placeForMessage(*display, kShort, false).isAtTop);
    EXPECT_TRUE(placeForMessage(*display, kLong, true).isAtTop) << "in several lines";
    const Vec2 above = placeForMessage(*display, kLong, false).middle;
    EXPECT_EQ(above.x, usual.x);
    EXPECT_GT(above.y, usual.y + 40);
    button->setVisible(false);
    EXPECT_EQ(placeForMessage(*display, kShort, false).middle, usual);

    button->setVisible(true);
    Node* page = Node::create();
    // Covers exactly the display: anchored at its corner, with the display's origin converted to
    // the dialog's coordinates. It needs the click flag, since only a node that takes the touch
    // makes the button beneath unreachable.
    page->setAnchor({0, 0});
    page->setContentSize(display->contentSize());
    page->setPosition(shown->toLocal(display->toWorld({0, 0})));
    page->setTouchFlags(kTouchClick);
    shown->addChild(page);
    EXPECT_EQ(placeForMessage(*display, kShort, false).middle, usual) << "a page covers the button";
}

TEST_F(MainScreenTest, ShowsChangesOfValues) {
    auto* floating = CMainGameFuncLayer::create(scene);
    const auto shown = [floating](int tag) { return floating->childByTag(tag)->visible(); };
    hero->ChgCurrency(Money_Ingots, 20, ValueChanged_Silent);
    EXPECT_FALSE(shown(100));
    floating->changes().hideNext(ValueIcon_GoldIngots);
    hero->ChgCurrency(Money_Ingots, 30, ValueChanged_Shown);
    EXPECT_FALSE(shown(100)) << "the change was suppressed once";
    hero->ChgCurrency(Money_Ingots, 40, ValueChanged_Shown);
    // The total falls from 40 to 35, a loss, which appears in the nodes from 112 on; gains use 100
    // to 111.
    hero->ChgCurrency(Money_Ingots, 35, ValueChanged_Shown);
    EXPECT_TRUE(shown(100) && shown(112));
    // Together with the gain before, these are thirteen gains for twelve nodes, so the last one
    // takes 100 again while its first animation is still running.
    for (int i = 0; i < 12; ++i) floating->changes().tell(ValueIcon_Prestige, "1", true);
    wait(1.6f);
    EXPECT_TRUE(shown(100)) << "restarted, and not hidden by the old action";
    EXPECT_GT(floating->childByTag(102)->position().x, floating->childByTag(101)->position().x + 40)
        << "two gains overlap";
    wait(1);
    EXPECT_FALSE(shown(100) || shown(111));

    const auto fontSize = [floating] {
        return NodeUtil::getChildByTag<CTTFLabel>(*floating->childByTag(100), 1)->fontSize();
    };
    const float usual = fontSize();
    // This kind of change has larger letters. The next message reuses node 100 after a pause and
    // must set the size back.
    floating->changes().tell(ValueIcon_PowerRise, "+1", true);
    EXPECT_GT(fontSize(), usual);
    wait(2.5f);
    floating->changes().tell(*theAtt.List<ItemAttribute>().Records()[0], 5);
    EXPECT_EQ(fontSize(), usual);
    wait(2.5f);

    // Below a dialog, a price and what was paid for stand side by side.
    display->openSetUpDialog();
    // The total falls from 35 to 20, so the price appears in 112 and the prestige in 100, which
    // has to stand to the right of it.
    hero->ChgCurrency(Money_Ingots, 20, ValueChanged_Shown);
    floating->changes().tell(ValueIcon_Prestige, "1", true);
    wait(0.2f);
    const auto left = [floating](int tag) {
        return floating->childByTag(tag)->boundingBox().origin.x;
    };
    EXPECT_GT(left(100), left(112) + 50);
}

TEST_F(MainScreenTest, LargeEffectsFollowEachOther) {
    auto* floating = CMainGameFuncLayer::create(scene);
    // A reference to the live list of children, so each check below sees the effects playing at
    // that moment.
    const auto& playing = floating->childByTag(200)->children();
    floating->showEffect("effect/ui/mission_done.tpxml", 1);
    ASSERT_EQ(playing.size(), 1u);
    // Owning the first effect keeps its address from being used again, so the comparison below
    // proves that the same effect is still playing and that the second one waits.
    const pane::Own<Node> first = playing.front();
    floating->showEffect("effect/ui/mission_accepted.tpxml", 1);
    EXPECT_THAT(playing, ElementsAre(first.get()));
    rise(11);
    EXPECT_TRUE(playing.empty()) << "the new level takes the place of the deed's sign";
    for (int tenths = 0; tenths < 100 && playing.empty(); ++tenths) wait(0.1f);
    EXPECT_EQ(playing.size(), 1u) << "what waited is not lost";
    wait(1.2f);
    EXPECT_TRUE(playing.empty());
}

TEST_F(MainScreenTest, EveryFifthLevelFillsTheScreen) {
    auto* floating = CMainGameFuncLayer::create(scene);
    const auto takesTaps = [&](int level) {
        receive(PacketId::SynchSingleData, NetPacket_4Int({SingleValue_HeroLevel, level, 0}));
        wait(0.5f);
        std::vector<bool> found;
        for (Node* child : floating->children())
            if (auto* risen = dynamic_cast<NewLevel*>(child))
                found.push_back(risen->touchFlags() != 0);
        return found;
    };
    // Going from 14 to 16 skips 15, yet it counts as a fifth level because 15 was passed. A single
    // result also shows that the earlier sign was removed.
    EXPECT_THAT(takesTaps(14), ElementsAre(false));
    EXPECT_THAT(takesTaps(16), ElementsAre(true)) << "the last one takes the place of the other";
}

// Derives from HeroStage directly, because the hall's level must be set before the display is
// created, and MainScreenTest creates it in its constructor.
class MainScreenWithHome : public HeroStage {};

TEST_F(MainScreenWithHome, ShowsTheFirstFunctionOfANewBuilding) {
    // The factories have to be registered before the hero is taken, since the test needs its home
    // subject in the next line.
    QVSubjectFactory::RegisterAllFactory();
    hero = takeHero();
    hero->get_Home()->Buildings[Home_Hall].Level = 14;
    auto* display = CMainGameLayer::create(scene);
    display->closeAllUI(true);
    EXPECT_FALSE(display->isMainBtnValid(4901));
    receive(PacketId::RaiseBuilding, NetPacket_Int(Home_Hall)); // opens the house of souls
    surface.frames(120);
    EXPECT_TRUE(display->isMainBtnValid(4901));
}

// Looks

struct Frame {
    const char* name;
    int width, height;
    // GoogleTest finds this by argument-dependent lookup and prints the name; otherwise it would
    // show the raw bytes of the struct.
    friend void PrintTo(const Frame& frame, std::ostream* out) { *out << frame.name; }
};

class MainScreenLooks : public MainScreenTest, public testing::WithParamInterface<Frame> {
protected:
    MainScreenLooks() : MainScreenTest(GetParam().width, GetParam().height) {}

    // Converts two opposite corners of the box from the parent's coordinates. The result is right
    // only without rotation, which is why save() skips children of a turned parent.
    static Rect onScreen(const Node& node) {
        const Rect box = node.boundingBox();
        const Vec2 low = node.parent()->toWorld(box.origin);
        const Vec2 high = node.parent()->toWorld({box.right(), box.top()});
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    // Gathers visible nodes that draw something, depth first. A hidden node ends the search below
    // it, while a sheet is left out itself but its children are still visited.
    static void collect(const Node& node, std::vector<const Node*>& drawn) {
        for (const Node* child : node.children()) {
            if (!child->visible()) continue;
            if (dynamic_cast<const pane::TintedBase*>(child) &&
                !dynamic_cast<const pane::Sheet*>(child))
                drawn.push_back(child);
            collect(*child, drawn);
        }
    }
    // Waits for the pictures to load, saves one, then checks every drawn node: it must stay out of
    // the hero's place and inside the visible area, with one unit of tolerance for rounding.
    void save(const std::string& state) {
        surface.untilLoaded();
        std::filesystem::create_directories("pictures");
        surface.save(("pictures/main_" + state + "_" + GetParam().name + ".png").c_str());
        const pane::Loop& view = loop();
        const Rect area{view.visibleOrigin().x, view.visibleOrigin().y, view.visibleSize().width,
                        view.visibleSize().height};
        const Vec2 middle{area.left() + area.size.width / 2, area.bottom() + area.size.height / 2};
        // For a visible area of 640 by 360 at the origin, the middle is 320, 180 and the place
        // kept free spans 210 to 430 across and 70 to 310 upwards.
        const Rect heroPlace{middle.x - 110, middle.y - 110, 220, 240};
        std::vector<const Node*> drawn;
        collect(*display, drawn);
        // Guards the loop below, which would pass without checking anything if few or no nodes
        // were found.
        EXPECT_GT(drawn.size(), 20u);
        for (const Node* each : drawn) {
            if (each->parent()->rotation() != 0) continue; // shakes to attract attention
            const Rect box = onScreen(*each);
            EXPECT_TRUE(box.intersection(heroPlace).empty())
                << state << " covers the hero: " << each->tag();
            EXPECT_TRUE(box.left() >= area.left() - 1 && box.right() <= area.right() + 1 &&
                        box.bottom() >= area.bottom() - 1 && box.top() <= area.top() + 1)
                << state << " leaves the screen: " << each->tag() << " below "
                << each->parent()->tag();
        }
    }
};

TEST_P(MainScreenLooks, LeavesTheMiddleFree) {
    display->setLevel(38);
    display->setStamina(86, 120);
    display->setMoney(1286000);
    display->setGold(4820);
    display->setExp(637, 1000);
    display->setFightPower(128640);
    display->setVip(6);
    display->setHead(Profession_EarthFiend, Sexuality_Male);
    for (unsigned state : {0u, 1u, 4u}) display->addBuff(state);
    wait(1.5f);
    save("new");
    auto somebody = std::make_shared<QVPlayerUnit>();
    somebody->Initialize(7, "提灯的阿青", Profession_DarkGun, Sexuality_Female, 41);
    display->setTargetUnit(somebody);
    display->setTargetRoleDataShowOrHide(true);
    display->showSceneName("雾港");
    display->notification("镇长：今晚起雾，出门请带灯。");
    wait(1.5f);
    save("notices");
    display->setTargetRoleDataShowOrHide(false);
    rise(60);
    for (int function : {21, 22, 23}) display->onHomeFuncOpend(HomeFuncClassify(function));
    for (int64_t id = 1; id <= 6; ++id) addTip(id);
    wait(14);
    // Folds both bars, which the flights may have opened, so that the next picture shows the
    // screen at rest.
    display->setFuncBtnOpenOrClose(false);
    display->setFuncBtnOpenOrCloseShowChat(false);
    wait(4);
    save("closed");
    display->setFuncBtnOpenOrCloseShowChat(true);
    wait(1);
    save("open");
    for (int main : {4614, 4617, 4618}) {
        display->secondBarOf(main)->open();
        wait(1);
        save("row" + std::to_string(main));
        // Only one row is open in each picture; the wait lets it fold before the next one opens.
        display->closeScdBtns(true);
        wait(1);
    }
    for (int main : {4251, 4253, 4254}) {
        display->openColumn(main, true);
        wait(1);
        save("column" + std::to_string(main));
        display->openColumn(main, false);
        wait(1);
    }
}

// GoogleTest allows only letters, digits and underscores in these names: 16x9 becomes On16x9. The
// plain name ends the picture's file name, as in pictures/main_new_16x9.png, so the shapes do not
// overwrite each other.
INSTANTIATE_TEST_SUITE_P(Frames, MainScreenLooks,
                         testing::Values(Frame{"16x9", 1280, 720}, Frame{"18x9", 2160, 1080},
                                         Frame{"4x3", 1024, 768}, Frame{"16x10", 1280, 800}),
                         [](const auto& frame) { return std::string("On") + frame.param.name; });

} // namespace
