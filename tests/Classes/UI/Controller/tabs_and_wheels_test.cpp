/*
 * Drives tab bars and a turning wheel with simulated touches and checks what gets chosen and how
 * often a listener hears of it. One script, playTabs, serves both kinds of tab bar, so their
 * layouts must agree in tags and positions. The wheel tests share a fixture whose listener appends
 * the chosen index to a list. After a touch they let frames pass until the wheel stands still,
 * then compare the list and the position.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "engine/loop.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::Node;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/** Counts the callbacks of its tabs, and can refuse the third one. */
class TabbedLayer : public CommonLayer, public CTabControlButtonDelegate {
public:
    MenuCallback getMenuSelectorFunc(const char*) override {
        return static_cast<MenuCallback>(&TabbedLayer::onTab);
    }
    bool BeforeUnitBtnActive(unsigned index) override { return index != refused; }
    void onTab(pane::Object*) { ++calls; }

    unsigned refused = 2;
    int calls = 0;
};

class TabsTest : public DialogStage {
protected:
    void playTabs(const char* layout);
};

// Needs a layout with the bar under tag 1 and three tabs under tags 11 to 13. With tabs of 90
// points and gaps of 10, they cover x from 0 to 90, 100 to 190 and 200 to 290, so 150 hits the
// second, 250 the third and 95 a gap.
void TabsTest::playTabs(const char* layout) {
    auto* dialog = build<TabbedLayer>(layout);
    ASSERT_TRUE(dialog);
    EXPECT_THAT(log(), ElementsAre());
    auto* bar = dynamic_cast<TabBar*>(dialog->childByTag(1));
    ASSERT_TRUE(bar);
    ASSERT_EQ(bar->units().size(), 3u);
    bar->setDelegate(dialog);
    const auto tap = [&](float x) {
        surface.tap(x, 690);
        return std::make_pair(bar->getChoosedIndex(), dialog->calls);
    };
    EXPECT_EQ(tap(150), std::make_pair(1u, 1));
    EXPECT_EQ(tap(250), std::make_pair(1u, 1)) << "refused";
    EXPECT_EQ(tap(95), std::make_pair(1u, 1)) << "between two tabs";
    // The press lands on the second tab, which is chosen already, and the release on the first, so
    // there is one more call and index 0.
    surface.drag({150, 690}, {20, 690});
    EXPECT_EQ(dialog->calls, 2) << "the position of the release decides";
    EXPECT_EQ(bar->getChoosedIndex(), 0u);

    // With false the choice moves without a callback, which is why the counter still reads 2 at
    // the end.
    EXPECT_TRUE(bar->activateBtnByTag(12, false));
    EXPECT_EQ(bar->getChoosedIndex(), 1u);
    EXPECT_EQ(bar->getBtnTagByIndex(2), 13);
    EXPECT_EQ(bar->getBtnTagByIndex(3), -1);
    EXPECT_FALSE(bar->activateBtn(3, true));
    EXPECT_EQ(dialog->calls, 2);
}

TEST_F(TabsTest, ATapSelectsAButton) {
    playTabs(R"(
    <layer><child ctype="tabbtn" t="1" csize="300,60,0,0" unit_size="90,60" col_space="10" col_count="3">
      <child common_type="btn_text" t="11" csize="90,60,0,0" str="甲" callback="a"/>
      <child common_type="btn_text" t="12" csize="90,60,0,0" str="乙" callback="a"/>
      <child common_type="btn_text" t="13" csize="90,60,0,0" str="丙" callback="a"/>
      <child common_type="separator" t="20"/>
    </child></layer>)");
}

TEST_F(TabsTest, ATapSelectsATabWithTwoPictures) {
    playTabs(R"(
    <layer><child ctype="tabbtn1" t="1" csize="300,60,0,0" unit_size="90,60" col_space="10" col_count="3">
      <child common_type="tab" t="11" csize="90,60,0,0" str="甲" callback="a"/>
      <child common_type="tab" t="12" csize="90,60,0,0" str="乙" callback="a"/>
      <child common_type="tab" t="13" csize="90,60,0,0" str="丙" callback="a"/>
    </child></layer>)");
}

TEST_F(TabsTest, TintsTheBackgroundOfTheSelectedTab) {
    const std::string tab =
        "<child ctype='btn' img_normal='ui/image/common/button/plus.png'>"
        "<child ctype='sprite' t='-3' tfile='ui/image/common/button/plus.png'/></child>";
    auto* dialog = build<CommonLayer>(
        ("<layer><child ctype='tabbtn' t='1' csize='300,60,0,0' unit_size='90,60' col_count='3'>" +
         tab + tab + "</child></layer>")
            .c_str());
    auto* bar = dynamic_cast<TabBar*>(dialog->childByTag(1));
    // Goes to the second tab and back, so both tabs are seen tinted and plain. The tint shows as a
    // blue part of 0 instead of 255.
    for (unsigned chosen : {1u, 0u}) {
        bar->setChoosedIndex(chosen);
        for (unsigned i = 0; i < 2; ++i) {
            const auto* ground = dynamic_cast<pane::Tinted*>(NodeUtil::getBgImg(bar->getUnit(i)));
            ASSERT_TRUE(ground);
            EXPECT_EQ(ground->color().b, i == chosen ? 0 : 255);
        }
    }
}

// The refusal is logged, yet the bar stays in the dialog with its separator, and the tap at the
// end must get by without a tab to choose.
TEST_F(TabsTest, ABarWithoutTabsIsRefused) {
    auto* dialog = build<CommonLayer>(R"(<layer>
        <child ctype="tabbtn" t="5"><child common_type="separator" t="1"/></child>
        <child ctype="tabbtn1" t="6"/></layer>)");
    EXPECT_THAT(log(), ElementsAre(HasSubstr("CTabControlButton(tag=[5]) need buttons"),
                                   HasSubstr("CTabControlButton1(tag=[6]) need buttons")));
    EXPECT_TRUE(dialog->childByTag(5)->childByTag(1));
    surface.tap(10, 700);
}

/** Five units of 200 points in a window of 600; the first one is chosen at first. */
class WheelTest : public DialogStage {
protected:
    WheelScroll* wheel = WheelScroll::create();
    std::vector<int> heard;

    class Ear : public Node {
    public:
        std::vector<int>* heard = nullptr;
        void onChosen(Node* sender) {
            heard->push_back(dynamic_cast<WheelScroll*>(sender)->getChoose());
        }
    };

    // The units fill 1000 points, more than the window's 600, and each comes with a copy to show
    // when the row wraps. The listener is set last, so nothing from the setup reaches the list.
    WheelTest() {
        wheel->setContentSize({600, 200});
        wheel->SetUnitWidth(200);
        for (int i = 0; i < 5; ++i) {
            Node* unit = Node::create();
            Node* copy = Node::create();
            unit->setContentSize({200, 200});
            copy->setContentSize({200, 200});
            EXPECT_TRUE(wheel->AddUnit(unit, copy));
        }
        screen->addChild(wheel);
        auto* ear = new Ear;
        ear->heard = &heard;
        ear->autorelease();
        screen->addChild(ear);
        wheel->ResetPos();
        wheel->SetChoose(0);
        wheel->setListener({ear, &Ear::onChosen});
    }
    /** Swipes over the wheel. A fling is released while the finger is moving. */
    void swipe(float from, float to, bool fling) {
        surface.press(from, 600);
        // Ten moves in 0.16 seconds: over 300 points the finger is at about 1900 points a second
        // when a fling is released.
        for (int i = 1; i <= 10; ++i) {
            surface.frames(1, 0.016);
            surface.move(from + (to - from) * float(i) / 10, 600);
        }
        // The finger rests for three frames, so that the release carries no speed.
        if (!fling) surface.frames(3);
        surface.release();
    }
    /** The left edge of the chosen unit, or of its copy if the copy is the visible one. */
    float chosenX() const {
        // A whole turn is 5 units of 200 points, and the copy lies one turn to the right: for a
        // unit at -800 the copy is seen at 200.
        const float x = wheel->GetUnit(wheel->getChoose())->position().x;
        return x < 0 ? x + 1000 : x;
    }
};

// The middle place runs from x 200 to 400, so 300 hits the chosen unit and nothing is heard. 500
// hits the right neighbour and 100 the left one, which leads from 0 to 1, back to 0 and on to 4.
TEST_F(WheelTest, ATapBesideTheMiddleTurnsToThatUnit) {
    surface.tap(300, 600);
    surface.frames(30);
    EXPECT_THAT(heard, ElementsAre());
    surface.tap(500, 600);
    surface.frames(30);
    EXPECT_THAT(heard, ElementsAre(1));
    surface.tap(100, 600);
    surface.frames(30);
    surface.tap(100, 600);
    surface.frames(30);
    EXPECT_THAT(heard, ElementsAre(1, 0, 4)) << "the wheel wraps around";
    EXPECT_EQ(chosenX(), 200);
}

TEST_F(WheelTest, StopsWithAUnitInTheMiddle) {
    // A slow drag settles on the nearest unit: 40 of 200 points fall back to 0, 150 go on to 1.
    // The flings drag one and a half units and coast on to three: 0 + 3 is 3, and 0 - 3 wraps
    // around to 2.
    struct Case {
        const char* what;
        float from, to;
        bool fling;
        int chosen;
    } const cases[] = {
        {"less than half a unit", 300, 260, false, 0},
        {"more than half a unit", 400, 250, false, 1},
        {"more than a turn", 590, -550, false, 0},
        {"a fling", 500, 200, true, 3},
        {"a fling the other way", 100, 400, true, 2},
    };
    for (const Case& c : cases) {
        wheel->SetChoose(0);
        heard.clear();
        swipe(c.from, c.to, c.fling);
        EXPECT_EQ(wheel->getChoose(), c.chosen) << c.what << ", while it still turns";
        surface.frames(70);
        EXPECT_THAT(heard, ElementsAre(c.chosen)) << c.what;
        EXPECT_EQ(chosenX(), 200) << c.what;
    }
}

TEST_F(WheelTest, APressStopsAGlideAtTheNearestUnit) {
    swipe(500, 200, true);
    surface.frames(3);
    EXPECT_EQ(heard.size(), 1u) << "it is known where it would stop";
    // The point 500 lies on the right neighbour's place, where a tap on a resting wheel turns it
    // by one. Here the press freezes the row for ten frames, and the release lets it settle and
    // report a second time.
    surface.press(500, 600);
    const float held = wheel->rowX();
    surface.frames(10);
    EXPECT_EQ(wheel->rowX(), held);
    surface.release();
    surface.frames(40);
    EXPECT_EQ(heard.size(), 2u) << "the tap only stopped it";
    EXPECT_EQ(chosenX(), 200);
}

TEST_F(WheelTest, ACancelledDragStopsAtTheNearestUnit) {
    constexpr int finger = 0;
    constexpr float x = 180, y = 600;
    surface.press(400, y);
    // The finger travels 220 points, a little over one unit, and then rests, so the nearest unit
    // is 1 and no speed carries it further.
    for (const float between : {350.f, 300.f, 240.f, x}) surface.move(between, y);
    surface.frames(3);
    pane::Loop::shared().view().touchesCancel(1, &finger, &x, &y);
    surface.frames(40);
    EXPECT_THAT(heard, ElementsAre(1));
    EXPECT_EQ(chosenX(), 200);
}

// The first wheel has a unit but no unit_width, the second a width but a unit that cannot be
// built. Neither a tap nor a slow drag may move the first one's unit off x 0, and asking the
// second for a unit gives null.
TEST_F(WheelTest, WithoutWidthOrUnitsItDoesNotMove) {
    auto* dialog = build<CommonLayer>(R"(<layer csize="600,200,0,0">
        <child ctype="wheel_scroll" t="1" csize="600,200,0,0"><add_unit common_type="label"/></child>
        <child ctype="wheel_scroll" t="2" unit_width="90"><add_unit common_type="missing"/></child>
        </layer>)");
    ASSERT_TRUE(dialog);
    auto* idle = dynamic_cast<WheelScroll*>(dialog->childByTag(1));
    EXPECT_TRUE(idle->GetUnit(0));
    surface.tap(500, 600);
    surface.drag({500, 600}, {100, 600}, 3);
    EXPECT_EQ(idle->GetUnit(0)->position().x, 0);
    EXPECT_FALSE(dynamic_cast<WheelScroll*>(dialog->childByTag(2))->GetUnit(0));
}

} // namespace
