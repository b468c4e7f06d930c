/*
 * Feeds touches to the touch dispatcher and compares the events that nodes receive, in order, as
 * one line of text. A Listener writes its name and the event into the fixture's diary and then
 * answers; play turns a short gesture text into touches and waits, and hands back what was written
 * meanwhile. The clock is set by hand and moves together with the loop, so time limits can be
 * tested from both sides. The dispatcher remembers earlier taps, which is why several tests wait
 * between two cases.
 */
#include "Classes/UI/Controller/touch_dispatcher.h"

#include "engine/clock.h"
#include "tests/engine/loop_stage.h"

#include <gmock/gmock.h>
#include <sstream>

using namespace pane;

namespace {

constexpr unsigned kContainer = kTouchReachable | kTouchChildren;
constexpr unsigned kButton = kContainer | kTouchClick | kTouchPress | kTouchLeave;

/** Writes its name and its events into a common log. */
class Listener : public Node {
public:
    static Listener* create(const char* name, std::string& diary, unsigned flags) {
        Listener* listener = pooled<Listener>();
        listener->name_ = name;
        listener->diary_ = &diary;
        listener->setTouchFlags(flags);
        listener->setContentSize({100, 100});
        return listener;
    }
    // Writes before it calls the hook, since the hook may remove or hide nodes. Clearing the bits
    // in leaves takes the event out of the answer, so it goes on to what lies behind.
    unsigned qkOnNativeTouchEvent(Vec2 point, unsigned event, Touch* touch) override {
        *diary_ += name_ + ":" + nameOf(event) + " ";
        lastStep = touch->location() - touch->previousLocation();
        if (onEvent) onEvent(event);
        return Node::qkOnNativeTouchEvent(point, event, touch) & ~leaves;
    }
    // Parentheses mark what a node hears as an observer. With the answer false, the event still
    // goes on to the nodes.
    bool hearEvent(Vec2, unsigned event) override {
        *diary_ += name_ + ":(" + nameOf(event) + ") ";
        if (onEvent) onEvent(event);
        return false;
    }

    std::function<void(unsigned)> onEvent;
    unsigned leaves = 0; // events that it leaves to what lies behind it, against its flags
    Vec2 lastStep;

private:
    static std::string nameOf(unsigned event) {
        switch (event) {
        case kTouchClick:
            return "click";
        case kTouchDoubleClick:
            return "double";
        case kTouchSlide:
            return "slide";
        case kTouchSlideEnd:
            return "slid";
        case kTouchHeld:
            return "held";
        case kTouchLongPress:
            return "long";
        case kTouchMovedAfterLongPress:
            return "moved";
        case kTouchDrag:
            return "drag";
        case kTouchDragEnd:
            return "dropped";
        case kTouchPress:
            return "press";
        case kTouchLeave:
            return "leave";
        case kKeyBack:
            return "back";
        case kKeyMenu:
            return "menu";
        default:
            return "?";
        }
    }

    std::string name_;
    std::string* diary_ = nullptr;
};

class TouchDispatcherTest : public LoopStage {
protected:
    TouchDispatcherTest() {
        Clock::set(1000000);
        dispatcher = HollowmereTouchDispatcher::create();
        loop().setNativeTouchDispatcher(dispatcher);
    }
    ~TouchDispatcherTest() override { Clock::useSystem(); }

    Listener* add(const char* name, unsigned flags, Node* parent = nullptr) {
        Listener* listener = Listener::create(name, diary, flags);
        (parent ? parent : screen)->addChild(listener);
        return listener;
    }

    /** Plays a gesture from a text: "d X" finger down at x, "m X" move, "u X" up, "w MS" wait, "c
     *  X" cancel. All touches are 10 points above the bottom. */
    std::string play(const std::string& gesture, int finger = 0) {
        std::istringstream words(gesture);
        char what;
        float value;
        const float y = 710;
        View& view = loop().view();
        while (words >> what >> value) {
            switch (what) {
            case 'd':
                view.touchesBegin(1, &finger, &value, &y);
                break;
            case 'm':
                view.touchesMove(1, &finger, &value, &y);
                break;
            case 'u':
                view.touchesEnd(1, &finger, &value, &y);
                break;
            case 'c':
                view.touchesCancel(1, &finger, &value, &y);
                break;
            default:
                // Clock and loop advance by the same time, so that limits measured on the clock
                // and timers run by frames agree: w 290 is 0.29 seconds for both.
                Clock::advance(value / 1000);
                pass(value / 1000);
            }
        }
        // Empties the diary, so the next call returns its own events.
        return std::exchange(diary, "");
    }

    std::string diary;
    Own<HollowmereTouchDispatcher> dispatcher;
};

TEST_F(TouchDispatcherTest, RecognisesGestures) {
    struct Case {
        const char* what;
        unsigned flags; // in addition to a button's flags
        const char* gesture;
        const char* heard;
    };
    const unsigned presses = kTouchHeld | kTouchLongPress | kTouchMovedAfterLongPress;
    // Nodes are 100 points wide, so a release at 110 is 10 points outside and still clicks. With
    // kTouchDoubleClick a click waits for a second tap: after 200 ms the two still make a double
    // click with no click before it, and 310 ms after a lone tap the click has come. Taps at 10
    // and 90 are too far apart for that and stay two clicks. A long press is due within 1100 ms,
    // on nodes that ask for it.
    const Case cases[] = {
        {"click", 0, "d 50 m 60 u 60", "b:press b:click b:leave "},
        {"outside, but not far", 0, "d 95 u 110", "b:press b:click b:leave "},
        {"a click without a second one", kTouchDoubleClick, "d 50 u 50 w 290 w 20",
         "b:press b:click b:leave "},
        {"double click", kTouchDoubleClick, "d 50 u 50 w 200 d 50 u 50 w 400",
         "b:press b:double b:leave "},
        {"two quick clicks on different things", kTouchDoubleClick,
         "d 10 u 10 w 100 d 90 u 90 w 400", "b:press b:click b:leave b:press b:click b:leave "},
        {"two slow clicks", 0, "d 50 u 50 w 400 d 50 u 50",
         "b:press b:click b:leave b:press b:click b:leave "},
        {"long press", presses, "d 50 w 1100 u 50", "b:press b:long b:held "},
        {"no long press for others", 0, "d 50 w 1100 u 50", "b:press b:click b:leave "},
        {"drag", presses | kTouchDrag | kTouchDragEnd, "d 10 w 1100 m 30 m 60 m 70 u 80",
         "b:press b:long b:moved b:drag b:drag b:dropped "},
        {"slide", kTouchSlide | kTouchSlideEnd, "d 10 m 60 m 61 u 61",
         "b:press b:slide b:slide b:slide b:slid b:leave "},
        {"no node takes slides", 0, "d 10 m 60 u 60", "b:press b:leave "},
        {"cancel", 0, "d 10 c 10 u 10", "b:press b:leave "},
    };
    for (const Case& each : cases) {
        Listener* button = add("b", kButton | each.flags);
        EXPECT_EQ(play(each.gesture), each.heard) << each.what;
        button->removeFromParent();
        dispatcher->handleTouchesCancel(0, nullptr, nullptr, nullptr);
        play("w 1000"); // else the next button would have appeared under a quick second tap
    }
}

// Taps twice and checks which clicks get through. The frame lies behind from 0 to 300, b covers 0
// to 100 and next 100 to 200, so 95 and 105 are 10 points apart but on different buttons, and 205
// misses both.
TEST_F(TouchDispatcherTest, IgnoresASecondTapThatCannotBeMeant) {
    const auto asks = [] { Hollowmere::SecondTap::ignoreNext(); };
    const auto pays = [] { Hollowmere::SecondTap::rest(); };
    const auto setsOut = [] { Hollowmere::SecondTap::restTarget(); };
    const auto opensDialog = [this] { add("dialog", kButton); };
    // The requests differ in time and reach. After ignoreNext a second tap is refused at 100 ms
    // and accepted at 500. After rest it is refused at 600 and accepted at 1100, counted from the
    // first; a neighbour 10 points away is refused as well, but not a tap 80 points away. After
    // restTarget the same button is refused at 600, while the neighbour is let through at 400. A
    // new dialog takes a click after 1000 ms, not after 800.
    const struct {
        const char* what;
        std::function<void()> onClick;
        const char* gesture;
        const char* clicked;
    } cases[] = {
        {"nothing was asked for", {}, "d 50 u 50 w 100 d 50 u 50", "b b "},
        {"it would ask again", asks, "d 50 u 50 w 100 d 50 u 50 w 100 d 50 u 50", "b "},
        {"a considered tap", asks, "d 50 u 50 w 500 d 50 u 50", "b b "},
        {"it would pay again", pays, "d 50 u 50 w 600 d 50 u 50 w 500 d 50 u 50", "b b "},
        {"a tap elsewhere after a payment", pays, "d 10 u 10 w 500 d 90 u 90", "b b "},
        {"a tap elsewhere", asks, "d 10 u 10 w 100 d 90 u 90", "b b "},
        {"a dialog has appeared", opensDialog, "d 50 u 50 w 800 d 50 u 50", "b "},
        {"the dialog was seen", opensDialog, "d 50 u 50 w 1000 d 50 u 50", "b dialog "},
        {"it would set out again", setsOut, "d 50 u 50 w 600 d 50 u 50", "b "},
        {"the first one has missed", setsOut, "d 95 u 95 w 400 d 105 u 105", "b next "},
        {"the next control means something else now", pays, "d 95 u 95 w 400 d 105 u 105", "b "},
        {"it would ask for something else", asks, "d 95 u 95 w 100 d 105 u 105", "b "},
        {"it has missed and touched the frame", {}, "d 205 u 205 w 400 d 195 u 195", "next "},
        {"a dialog covers what was tapped", opensDialog, "d 95 u 95 w 400 d 105 u 105", "b "},
    };
    for (const auto& each : cases) {
        screen->removeAllChildren();
        add("frame", kContainer | kTouchPress)->setContentSize({300, 100});
        std::string clicked;
        add("b", kButton)->onEvent = [&](unsigned event) {
            if (event != kTouchClick) return;
            clicked += "b ";
            if (each.onClick) each.onClick();
        };
        add("next", kButton)->setPosition({100, 0});
        const std::string heard = play(each.gesture);
        // The hook of b writes its own clicks; those of the others are read from the diary and put
        // after them.
        for (const std::string other : {"dialog", "next"})
            if (heard.find(other + ":click") != std::string::npos) clicked += other + " ";
        EXPECT_EQ(clicked, each.clicked) << each.what;
        play("w 1000");
    }
    screen->removeAllChildren();
    add("item", kButton | kTouchDoubleClick);
    Listener* popUp = add("b", kButton);
    // The click hides the pop-up, so the second tap lands on the item behind, which gets the press
    // but not the click.
    popUp->onEvent = [&](unsigned event) { popUp->setVisible(event != kTouchClick); };
    EXPECT_EQ(play("d 50 u 50 w 100 d 50 u 50 w 400"), "b:press b:click item:press item:leave ")
        << "the item lies behind a pop-up that has closed";
    screen->removeAllChildren();
    play("w 1000");
    add("ground", kButton);
    // The list has the press flag but passes the press on, so the first tap goes through it to the
    // ground.
    add("list", kContainer | kTouchPress)->leaves = kTouchPress;
    add("tab", kButton)->setPosition({100, 0});
    EXPECT_THAT(play("d 95 u 95 w 400 d 105 u 105"), testing::HasSubstr("tab:click"))
        << "it has missed, and touched the ground between the rows of a list";
}

TEST_F(TouchDispatcherTest, AClickThatOpensAPopUpTakesTheNextQuickOneAway) {
    add("item", kButton | kTouchDoubleClick)->onEvent = [this](unsigned event) {
        if (event == kTouchClick) add("popup", kButton);
    };
    // After 100 ms the first click still waits for a possible second one. The tap at 90 is too far
    // off to be that, so the click comes out and opens the pop-up under the finger. This tap must
    // then reach nothing, while one 400 ms later works.
    EXPECT_EQ(play("d 10 u 10 w 100 d 90 u 90 w 400"), "item:press item:click item:leave ");
    EXPECT_EQ(play("d 90 u 90"), "popup:press popup:click popup:leave ");
}

// A moved finger still holds its button after 5 points and no longer after 40. A quick second tap
// holds it too while the finger is down, even though its click will be ignored.
TEST_F(TouchDispatcherTest, KnowsWhatAFingerHolds) {
    const struct {
        const char* gesture;
        bool isHeld;
    } cases[] = {{"d 50 w 3000", true},
                 {"d 50 m 55", true},
                 {"d 50 u 50", false},
                 {"d 50 m 90", false},
                 {"d 50 c 50", false},
                 {"d 50 u 50 w 100 d 50", true},
                 {"d 50 u 50 w 100 d 50 u 50", false}};
    for (const auto& [gesture, isHeld] : cases) {
        Listener* button = add("b", kButton);
        button->onEvent = [](unsigned event) { // so that a quick second tap is ignored
            if (event == kTouchClick) Hollowmere::SecondTap::ignoreNext();
        };
        play(gesture);
        EXPECT_EQ(dispatcher->holds(*button), isHeld) << gesture;
        play("c 50 w 500");
        button->removeFromParent();
    }
}

TEST_F(TouchDispatcherTest, ASlideOnAButtonScrollsTheListAroundIt) {
    Listener* list = add("list", kContainer | kTouchSlide | kTouchSlideEnd);
    add("b", kButton, list);
    // The move that starts the slide reaches the list both before and after the button's leave. No
    // click follows, since the button has lost the finger.
    EXPECT_EQ(play("d 10 m 60"), "b:press list:slide b:leave list:slide ");
    EXPECT_EQ(list->lastStep, (Vec2{50, 0}));
    EXPECT_EQ(play("m 70 u 70"), "list:slide list:slid list:leave ");
    EXPECT_EQ(list->lastStep, (Vec2{10, 0})) << "although the release repeats the last point";
}

TEST_F(TouchDispatcherTest, AButtonOfAClosedDialogIsNotClicked) {
    add("below", kButton);
    Listener* dialog = add("dialog", kContainer);
    Listener* button = add("b", kButton, dialog);
    // The press already takes the dialog away, so at the release the button is no longer there to
    // click.
    button->onEvent = [&](unsigned) { dialog->removeFromParent(); };
    EXPECT_EQ(play("d 50 w 20 u 50"), "b:press ") << "the click must not reach the nodes below";
    EXPECT_EQ(play("w 1000 d 50 u 50"), "below:press below:click below:leave ");
}

TEST_F(TouchDispatcherTest, AHiddenDialogIsNotClicked) {
    add("below", kButton);
    // Hides the dialog while something is still due: the click at the release, the click that
    // waits for a second tap, or the long press that waits for its time. In these three cases the
    // button gets a leave in its place.
    for (const unsigned flags : {0u, unsigned(kTouchDoubleClick), unsigned(kTouchLongPress)}) {
        Listener* dialog = add("dialog", kContainer);
        Listener* button = add("b", kButton | flags, dialog);
        std::string heard = play("d 50");
        EXPECT_TRUE(dispatcher->holds(*button));
        if (flags & kTouchDoubleClick) heard += play("u 50 w 100");
        dialog->setVisible(false);
        EXPECT_FALSE(dispatcher->holds(*button));
        heard += play(flags & kTouchLongPress ? "w 1100" : "u 50 w 400");
        EXPECT_EQ(heard, "b:press b:leave ") << flags;
        play("u 50 w 500");
    }
}

TEST_F(TouchDispatcherTest, FollowsAtMostTwoFingers) {
    add("b", kButton | kTouchDoubleClick);
    // The numbers 4 and 7 name fingers and take the two places; 9 gets none. Lifting 4 gives no
    // click while 7 still rests on the button.
    EXPECT_EQ(play("d 50", 4), "b:press ");
    EXPECT_EQ(play("d 50", 7), "b:press ");
    EXPECT_EQ(play("d 50 u 50", 9), "");
    EXPECT_EQ(play("u 50", 4), "");
    EXPECT_EQ(play("d 50", 4), "b:press ") << "no double click while another finger is down";
}

TEST_F(TouchDispatcherTest, TwoFingersCanPressTwoButtons) {
    add("a", kButton);
    add("b", kButton | kTouchDoubleClick)->setPosition({200, 0});
    // A call of play returns just its own events, so the sum reads the same whichever side runs
    // first.
    EXPECT_EQ(play("d 50", 4) + play("d 250", 7), "a:press b:press ");
    EXPECT_EQ(play("u 50", 4), "a:click a:leave ");
    EXPECT_EQ(play("u 250 w 400", 7), "b:click b:leave ");
    for (const int finger : {7, 4}) // a lifted finger does not affect the other one
        EXPECT_EQ(play("d 250 u 250 w 100 d 250 u 250", finger), "b:press b:double b:leave ");
}

TEST_F(TouchDispatcherTest, ObserversGetEventsFirstAndCanUnhookMeanwhile) {
    Listener* popUp = add("p", 0);
    Listener* other = add("o", 0);
    add("b", kButton | kKeyBack);
    dispatcher->hookEvents(popUp, kTouchPress | kKeyBack);
    dispatcher->hookEvents(other, kTouchClick);
    dispatcher->hookEvents(other, kKeyBack); // a new mask, not a second observer
    popUp->onEvent = [&](unsigned event) {
        // Unhooks itself in the middle of the delivery: o must still hear this event, and p hears
        // nothing of the next press.
        if (event & kKeyBack) dispatcher->unhookEvents(popUp);
    };
    EXPECT_EQ(play("d 50 u 50"), "p:(press) b:press b:click b:leave ");
    // The view passes key 4 on as the back key; for key 5 it returns false.
    EXPECT_TRUE(loop().view().keyDown(4));
    EXPECT_FALSE(loop().view().keyDown(5));
    EXPECT_EQ(play("d 50"), "p:(back) o:(back) b:back b:press ");
}

TEST_F(TouchDispatcherTest, ATouchCanChangeTheScreenAndReplaceTheDispatcher) {
    add("b", kButton);
    play("d 50");
    // The pressed button goes with its screen, so the release has nobody to reach.
    loop().replace(Screen::create());
    EXPECT_EQ(play("w 10 u 50"), "");

    Listener* last = Listener::create("last", diary, kButton);
    loop().runningScreen()->addChild(last);
    // Takes the dispatcher out of the loop during its own call. The fixture's reference keeps the
    // object alive until that call returns, and the release afterwards reaches no node.
    last->onEvent = [&](unsigned) { loop().setNativeTouchDispatcher(nullptr); };
    EXPECT_EQ(play("d 50 w 10 u 50"), "last:press ");
}

} // namespace
