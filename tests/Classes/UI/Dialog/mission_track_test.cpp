/*
 * Checks the quest tracker at the side of the main screen: which tab it selects, how it orders its
 * rows, which touches it takes and when it folds away. The tests edit the lists of a substitute
 * quest subject, fire an event by hand and then read the result from the tracker's nodes. The edit
 * has to come before the event, because the tracker is expected to show the new state in response.
 * Sliding takes time, so positions are read only after a wait.
 */
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "tests/Classes/UI/Dialog/main_display.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

class MissionTrackTest : public HeroStage {
protected:
    // The quests are attached before the hero finishes loading and the display is built last, so
    // the tracker starts with a complete hero. The wait lets its first movement end.
    MissionTrackTest() {
        hero->AddSubject(missions);
        hero->FinishLoad();
        for (uint32_t id : {1, 2, 3}) records.push_back(theAtt.Find<MissionAttribute>(id));
        display = createMainDisplay(scene);
        tracker = display->getMissionTrackLayer();
        wait(2);
    }
    // The quest records are in a global table that outlives the test, so the flag one test sets is
    // taken back here.
    ~MissionTrackTest() override { records[1]->HideOnUI = false; }

    // Counts 30 frames to the second and adds two to spare: wait(2) runs 62 frames.
    void wait(float seconds) { surface.frames(int(seconds * 30) + 2); }
    void tell(MissionEvent event, uint32_t id = 0) {
        missions->MissionChanged(missions.get(), event, id, 0);
    }
    template <class Control = pane::Node>
    Control* part(int tag) {
        return NodeUtil::getDeepChildByTag<Control>(tracker, tag);
    }
    unsigned tab() { return part<CTabControlButton>(13201)->getChoosedIndex(); }
    /** From the top down. */
    std::vector<int> listed() {
        // Sorting by height, greatest first, gives the order on screen whatever the order of the
        // children. Two rows at the same height would share a key and count as one.
        std::map<float, int, std::greater<>> rows;
        for (pane::Node* child : part(13206)->children())
            if (auto* row = dynamic_cast<MissionTrackListUnit*>(child))
                rows[row->position().y] = row->mission();
        std::vector<int> ids;
        for (const auto& [y, id] : rows) ids.push_back(id);
        return ids;
    }
    // A folded tracker has moved aside and a hidden one is invisible, so both conditions are
    // needed. The exact comparison with 0 works only once the movement has ended.
    bool isOpen() { return part(13204)->visible() && part(13204)->position().x == 0; }
    void swipe(pane::Vec2 way) {
        const pane::Own<pane::Touch> touch = pane::Own<pane::Touch>::adopt(new pane::Touch);
        tracker->qkOnNativeTouchEvent({100, 100}, kTouchPress, touch);
        tracker->qkOnNativeTouchEvent(pane::Vec2{100, 100} + way, kTouchSlideEnd, touch);
        wait(2);
    }

    std::shared_ptr<Missions> missions = std::make_shared<Missions>();
    std::vector<MissionAttribute*> records;
    CMainGameLayer* display;
    CMissionTrackLayer* tracker;
};

// Tab 0 holds the accepted quests and tab 1 those on offer. A removal keeps the player on tab 1
// while an offer is left, a newly accepted quest leads to tab 0, and so does an event after the
// last offer has gone.
TEST_F(MissionTrackTest, SelectsTheTabWithAvailableQuests) {
    missions->offered = {3};
    tell(Mission_Removed);
    EXPECT_EQ(tab(), 1u);
    EXPECT_THAT(listed(), ElementsAre(3));
    EXPECT_FALSE(part(13209)->visible()) << "the page of all accepted quests would be empty";

    for (MissionAttribute* record : records) missions->accept(record->ID, record);
    records[1]->HideOnUI = true;
    tell(Mission_Removed);
    EXPECT_EQ(tab(), 1u) << "there is still one to accept";
    tell(Mission_Accepted);
    EXPECT_EQ(tab(), 0u) << "the new quest is there";
    EXPECT_TRUE(part(13209)->visible());
    part<CTabControlButton>(13201)->activateBtn(1, true);
    missions->offered.clear();
    tell(Mission_Completed);
    EXPECT_EQ(tab(), 0u);
    // Quest 2 is accepted as well but hidden by its flag.
    EXPECT_THAT(listed(), ElementsAre(1, 3));

    part<CTabControlButton>(13201)->activateBtn(1, true);
    EXPECT_EQ(tab(), 1u) << "the player's choice stays";
}

TEST_F(MissionTrackTest, ShowsTheMainQuestFirstInBothTabs) {
    const auto& all = theAtt.List<MissionAttribute>().Records();
    // The test takes the first two quests of class 1 from the real table instead of fixed numbers,
    // so it does not depend on their IDs.
    const auto side = std::ranges::find(all, 1, [](auto& one) { return int(one->TaskClassify); });
    ASSERT_NE(side, all.end());
    missions->accept((*side)->ID, side->get());
    missions->offered = {3};
    tell(Mission_Accepted);
    part<CTabControlButton>(13201)->activateBtn(0, true);
    EXPECT_THAT(listed(), ElementsAre(3, (*side)->ID));
    part<CTabControlButton>(13201)->activateBtn(1, true);
    EXPECT_THAT(listed(), ElementsAre(3));
    missions->payable = {(*side)->ID};
    // No event was fired after the change of payable, so the tab is activated again to rebuild its
    // list.
    part<CTabControlButton>(13201)->activateBtn(1, true);
    EXPECT_THAT(listed(), ElementsAre(3, (*side)->ID)) << "its reward is waiting";

    const auto newest = std::find_if(std::next(side), all.end(),
                                     [](auto& one) { return int(one->TaskClassify) == 1; });
    ASSERT_NE(newest, all.end());
    missions->payable.clear();
    missions->accept((*newest)->ID, newest->get());
    tell(Mission_Accepted, (*newest)->ID);
    // The main quest stays on top although it is only on offer. The quest just accepted comes
    // next, above the older one.
    EXPECT_THAT(listed(), ElementsAre(3, (*newest)->ID, (*side)->ID));
}

// A result of true means that the tracker keeps the touch. With a single row, (100, 30) hits it,
// (100, 180) lies beyond it and (335, 30) beside it, and the last two must reach the town.
TEST_F(MissionTrackTest, LeavesTouchesOutsideItsRowsToTheTown) {
    missions->offered = {3};
    tell(Mission_Removed);
    EXPECT_TRUE(tracker->qkOnNativeTouchEvent({100, 30}, kTouchPress, nullptr));
    EXPECT_FALSE(tracker->qkOnNativeTouchEvent({100, 180}, kTouchPress, nullptr)) << "short list";
    EXPECT_FALSE(tracker->qkOnNativeTouchEvent({335, 30}, kTouchPress, nullptr));
}

TEST_F(MissionTrackTest, FoldsAndHides) {
    EXPECT_TRUE(isOpen());
    // Neither a swipe to the left nor one that moves 45 across its 50 folds the tracker. Moving 50
    // to the right with a drift of 10 does.
    swipe({-80, 0});
    swipe({50, 45});
    EXPECT_TRUE(isOpen());
    swipe({50, 10});
    EXPECT_FALSE(isOpen());

    tracker->setHide(true, 0, true);
    wait(2);
    EXPECT_FALSE(part(13204)->visible());
    tracker->setHide(false, 0, true);
    wait(2);
    EXPECT_FALSE(isOpen()) << "folded as before";
    tracker->setHide(true, 0, true);
    // The event arrives while the tracker is hidden. It must not appear at once, but the earlier
    // fold is forgotten, so it comes back open.
    tell(Mission_Accepted, 1);
    wait(2);
    EXPECT_FALSE(part(13204)->visible()) << "a dialog covers its place";
    tracker->setHide(false, 0, true);
    wait(2);
    EXPECT_TRUE(isOpen()) << "there is something new";
}

} // namespace
