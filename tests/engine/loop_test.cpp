/*
 * Steps the loop by hand and checks when timers fire, when screens change and when objects are
 * released. Doers count their calls and can act on the loop from inside a callback, where most of
 * the order rules matter. Changes requested in a callback take effect later in that pass or in the
 * next one. The last test stands apart and checks how a View maps the design onto frames of other
 * shapes.
 */
#include "loop_stage.h"

#include "engine/app.h"

using namespace pane;

namespace {

class LoopTest : public LoopStage {
protected:
    Doer* add(std::function<void()> deed = {}) {
        Doer* doer = Doer::create(std::move(deed));
        screen->addChild(doer);
        return doer;
    }
};

// Counts in static members, because the object itself is gone when the test looks.
struct Plain : Object {
    bool init() { return true; }
    ~Plain() override { ++ended; }
    void update(float) override { ++calls; }
    static inline int ended, calls;
};

TEST_F(LoopTest, CallsTimersOnTime) {
    struct Case {
        const char* what;
        float interval;
        unsigned repeat;
        float delay;
        std::vector<int> callsAfterPass; // of a quarter second; the first one counts 0 seconds
    };
    // The passes reach 0, 0.25, 0.5, 0.75 and 1 second. An interval of 0.5 is therefore due in the
    // third and fifth pass. An interval of 0.1 is overdue more than once in each later pass and
    // still gets a single call.
    const Case cases[] = {
        {"every frame", 0, Timers::kForever, 0, {1, 2, 3, 4}},
        {"interval", 0.5f, Timers::kForever, 0, {0, 0, 1, 1, 2}},
        {"one-shot after a delay", 0, 0, 0.5f, {0, 0, 1, 1, 1}},
        {"repeat 1 is two calls", 0, 1, 0.5f, {0, 0, 1, 2, 2}},
        {"once a pass at the most", 0.1f, Timers::kForever, 0, {0, 1, 2, 3}},
    };
    for (const Case& each : cases) {
        Doer* doer = add();
        loop().timers().schedule(doer, &Doer::tick, each.interval, each.repeat, each.delay, false);
        for (const int calls : each.callsAfterPass) {
            pass(0.25f);
            EXPECT_EQ(doer->calls, calls) << each.what;
        }
        doer->removeFromParent();
    }
}

TEST_F(LoopTest, PassesScaledSecondsToTimers) {
    Doer* doer = add();
    doer->schedule(&Doer::tick, 0.5f);
    // The first pass counts 0. The others count double, 0.25 and 0.5, so the timer is called once
    // with the whole 0.75 and not with its interval.
    loop().timers().setTimeScale(2);
    pass(0.25f);
    pass(0.125f);
    pass(0.25f);
    EXPECT_EQ(doer->calls, 1);
    EXPECT_FLOAT_EQ(doer->lastSeconds, 0.75f);
}

TEST_F(LoopTest, DoesNotCountTheTimeInTheBackground) {
    Doer* doer = Doer::create();
    screen->addChild(doer);
    doer->schedule(&Doer::tick);
    pass();
    loop().stopAnimating();
    pass();
    EXPECT_EQ(doer->calls, 1);
    loop().startAnimating();
    // The hour away is dropped: the first pass after the return counts 0 seconds, as in a new
    // loop.
    pass(3600);
    EXPECT_EQ(doer->calls, 2);
    EXPECT_EQ(doer->lastSeconds, 0);
}

TEST_F(LoopTest, ATimerCanScheduleItselfAgainInItsOwnCall) {
    Doer* doer = add();
    // Replaces the running timer during its own call. The new one counts 0, 0.1 and 0.2 in the
    // next three passes, so the second call comes in the fourth pass.
    doer->deed = [&] { doer->schedule(&Doer::tick, 0.2f); };
    doer->schedule(&Doer::tick);
    pass();
    EXPECT_EQ(doer->calls, 1);
    pass();
    pass();
    EXPECT_EQ(doer->calls, 1) << "the new interval counts";
    pass();
    EXPECT_EQ(doer->calls, 2);
}

TEST_F(LoopTest, RetainsTargetsUntilTheirTimersHaveEnded) {
    Plain::ended = Plain::calls = 0;
    // Nothing but the timer keeps the object after the pool lets go of it. Repeat 1 means two
    // calls, and the object must end in the pass of the second.
    loop().timers().schedule(pooled<Plain>(), &Plain::update, 0, 1, 0, false);
    pass();
    EXPECT_EQ(Plain::ended, 0);
    pass();
    EXPECT_EQ(Plain::calls, 2);
    EXPECT_EQ(Plain::ended, 1);
}

TEST_F(LoopTest, UpdatesCanEndWithoutTheOtherTimers) {
    Doer* doer = add();
    doer->scheduleUpdate();
    doer->schedule(&Doer::tick);
    doer->unscheduleUpdate();
    pass();
    // Only the tick may be left; removing the update must not take it along.
    EXPECT_EQ(doer->calls, 1);
}

TEST_F(LoopTest, ADialogCanCloseItselfInItsOwnCallback) {
    int alive = 1;
    Doer* dialog = add();
    dialog->alive = &alive;
    // Removal drops the parent's reference while the node's own method is still running. The later
    // use of the node is valid only because it lives on until the pass is over.
    dialog->deed = [&] {
        dialog->removeFromParent();
        EXPECT_EQ(alive, 1) << "alive until the frame is over";
        dialog->setTag(5);
    };
    dialog->schedule(&Doer::tick);
    pass();
    EXPECT_EQ(alive, 0);
}

TEST_F(LoopTest, ReplacesTheScreenAfterTheTimers) {
    Screen* next = Screen::create();
    Doer* doer = add([&] {
        loop().replace(next);
        EXPECT_EQ(loop().runningScreen(), screen);
        EXPECT_FALSE(next->running());
    });
    // Runs after the doer in the same pass and must still see the old screen. It is owned here
    // because its count is read after that screen was replaced.
    const Own<Doer> later = add([&] { EXPECT_EQ(loop().runningScreen(), screen); });
    doer->scheduleOnce(&Doer::tick, 0);
    later->schedule(&Doer::tick);
    pass();
    EXPECT_EQ(later->calls, 1);
    EXPECT_EQ(loop().runningScreen(), next);
    EXPECT_TRUE(next->running());
}

// Writes a line of marks: "+" for enter, "-" for exit and "x" for cleanup, each after the screen's
// name.
class Diary : public Screen {
public:
    static Diary* create(const char* name, std::string& diary) {
        Diary* result = pooled<Diary>();
        result->name_ = name;
        result->diary_ = &diary;
        return result;
    }
    void enter() override { note("+"); }
    void exit() override { note("-"); }
    void cleanup() override {
        note("x");
        Screen::cleanup();
    }

private:
    // Notes the event before the call to Screen, so the diary keeps the order in which the loop
    // made its calls. Cleanup is passed on by its own method.
    void note(const char* what) {
        *diary_ += name_ + what + " ";
        *what == '+' ? Screen::enter() : *what == '-' ? Screen::exit() : void();
    }
    std::string name_;
    std::string* diary_ = nullptr;
};

TEST_F(LoopTest, CallsScreensWhenTheyEnterAndLeave) {
    std::string diary;
    // Runs one pass and empties the diary, so that a comparison sees just the events of that pass.
    const auto told = [&] {
        pass();
        return std::exchange(diary, "");
    };
    loop().replace(Diary::create("a", diary));
    EXPECT_EQ(told(), "a+ ");
    loop().push(Diary::create("b", diary));
    // A covered screen leaves but gets no cleanup, because it will come back. One that is popped
    // or replaced gets both.
    EXPECT_EQ(told(), "a- b+ ");
    loop().pop();
    EXPECT_EQ(told(), "b- bx a+ ");
    loop().replace(Diary::create("c", diary));
    // Takes the place of c before a pass has shown it, so c gets its cleanup without an enter or
    // exit.
    loop().replace(Diary::create("d", diary));
    EXPECT_EQ(told(), "a- ax cx d+ ") << "c never entered";
    // Pops the last screen. The loop then runs without one and ends in the following pass.
    loop().pop();
    EXPECT_EQ(told(), "d- dx ");
    EXPECT_EQ(loop().runningScreen(), nullptr);
    pass();
    EXPECT_TRUE(loop().ended());
}

struct Application : App {
    bool launch() override { return true; }
    void enterBackground() override {}
    void enterForeground() override {}
    // Notes which screen was running at that moment. The pointer is only compared with null later,
    // as the screen may be gone.
    void exitCleanUp() override { screenAtExit = Loop::shared().runningScreen(); }
    Screen* screenAtExit = nullptr;
};

TEST_F(LoopTest, ReleasesEverythingInThePassAfterTheEnd) {
    Application application;
    // Ending inside a timer is only a request: the pass runs to its end, and the next one releases
    // everything without calling the timer again.
    const Own<Doer> doer = add([&] { loop().end(); });
    doer->schedule(&Doer::tick);
    pass();
    EXPECT_FALSE(loop().ended());
    pass();
    EXPECT_TRUE(loop().ended());
    EXPECT_NE(application.screenAtExit, nullptr)
        << "screens are released after the application's exit";
    EXPECT_EQ(doer->calls, 1);
}

// Takes the smaller ratio of frame to design as the scale. For 2160 by 1080 that is 1.5, so the
// design covers 1920 pixels with 120 left on both sides. In design units the visible part starts
// at -80 and is 1440 wide. In the square frame with Fit the visible height stops at 960, although
// the frame could show 1280.
TEST(ViewTest, FillsOrFits) {
    struct Case {
        Size frame;
        Resolution policy;
        float scale;
        Rect viewport;
        Vec2 visibleOrigin;
        Size visible;
    };
    const Case cases[] = {
        {{1280, 720}, Resolution::Fill, 1, {0, 0, 1280, 720}, {0, 0}, {1280, 720}},
        {{2160, 1080}, Resolution::Fill, 1.5f, {120, 0, 1920, 1080}, {-80, 0}, {1440, 720}},
        {{1280, 960}, Resolution::Fit, 1, {0, 120, 1280, 720}, {0, -120}, {1280, 960}},
        {{1280, 1280}, Resolution::Fit, 1, {0, 280, 1280, 720}, {0, -120}, {1280, 960}},
        {{800, 360}, Resolution::Fit, 0.5f, {80, 0, 640, 360}, {-160, 0}, {1600, 720}},
    };
    for (const Case& each : cases) {
        View view;
        view.setFrameSize(each.frame);
        view.setDesign({1280, 720}, each.policy);
        EXPECT_FLOAT_EQ(view.scale(), each.scale);
        EXPECT_NEAR(view.viewport().left(), each.viewport.left(), 0.01);
        EXPECT_NEAR(view.viewport().bottom(), each.viewport.bottom(), 0.01);
        EXPECT_NEAR(view.viewport().right(), each.viewport.right(), 0.01);
        EXPECT_NEAR(view.visibleOrigin().x, each.visibleOrigin.x, 0.01);
        EXPECT_NEAR(view.visibleOrigin().y, each.visibleOrigin.y, 0.01);
        EXPECT_NEAR(view.visibleSize().width, each.visible.width, 0.01);
        EXPECT_NEAR(view.visibleSize().height, each.visible.height, 0.01);
        // A window that changes its size shows the same: open dialogs keep their layout.
        const Size visible = view.visibleSize();
        view.setFrameSize({640, 640});
        EXPECT_EQ(view.visibleSize(), visible);
        // The visible part must fill the new width and be centred in the height. In the first case
        // 1280 by 720 becomes 640 by 360, from 140 to 500, and these two add up to 640.
        const Rect shown = view.toPixels({view.visibleOrigin(), visible});
        EXPECT_NEAR(shown.left(), 0, 0.01);
        EXPECT_NEAR(shown.right(), 640, 0.01);
        EXPECT_NEAR(shown.bottom() + shown.top(), 640, 0.01);
    }
}

} // namespace
