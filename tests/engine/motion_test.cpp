/*
 * Runs actions on a node of a live screen, advances the frames with pass() and checks what each
 * frame has done. The first frame of an action counts no time, so durations are measured from the
 * second pass() on, unless step() has come before. Results are read from the progress that a Probe
 * records, from the calls counted by the fixture's Doer and from the node's properties. The easing
 * curves are checked at the end as plain functions, without a screen.
 */
#include "loop_stage.h"

#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/motion_runner.h"

using namespace pane;

namespace {

/** An action that records its progress and counts its starts. */
class Probe : public Span {
public:
    static Probe* create(float seconds) { return pooled<Probe>(seconds); }
    void start(Node* target) override {
        Span::start(target);
        ++starts;
    }
    // Keeps each value and moves nothing, so a test sees how many updates came as well as their
    // progress.
    void update(float progress) override { seen.push_back(progress); }
    std::vector<float> seen;
    int starts = 0;
};

class MotionTest : public LoopStage {
protected:
    MotionTest() { screen->addChild(node); }
    // The call goes to the fixture's node, whichever node runs the action, or none, as with
    // runFree().
    Finite* act() { return call({node.get(), &Doer::act}); }

    const Own<Doer> node = Doer::create();
};

TEST_F(MotionTest, PassesTheRemainingTimeToTheNextStep) {
    // Held by the test, since the recorded values are still read after the sequence has ended.
    const Own<Probe> one = Probe::create(0.25f), two = Probe::create(1);
    const Own<Motion> sequence = node->run(Sequence::create({one, act(), act(), two}));
    pass(9); // the first step counts no time
    EXPECT_EQ(one->seen, std::vector{0.f});
    // The first step takes 0.25 of the 0.75 and the two calls take nothing, which leaves 0.5 for
    // the last step, half its length.
    pass(0.75f);
    EXPECT_EQ(one->seen, (std::vector{0.f, 1.f}));
    EXPECT_EQ(node->calls, 2);
    EXPECT_EQ(two->seen, std::vector{0.5f});
    EXPECT_FALSE(sequence->done());
    pass(5);
    EXPECT_EQ(two->seen, (std::vector{0.5f, 1.f}));
    EXPECT_TRUE(sequence->done());
    EXPECT_EQ(node->runningMotions(), 0);
}

TEST_F(MotionTest, ActionsWithoutDurationEndInOneFrame) {
    // A negative delay counts as no time, so a single frame makes 1 + 1 + 3 = 5 calls.
    node->run(Sequence::create({act(), delay(-3), act(), Repeat::create(act(), 3)}));
    pass();
    EXPECT_EQ(node->calls, 5);
    EXPECT_EQ(node->runningMotions(), 0);
}

TEST_F(MotionTest, RepeatsAndCarriesTimeOver) {
    node->run(Repeat::create(Sequence::create({delay(0.5f), act()}), 3));
    pass();
    // Rounds end at 0.5 and 1.0, which makes two calls; the other 0.25 is already spent in the
    // third round.
    pass(1.25f);
    EXPECT_EQ(node->calls, 2);
    pass(9);
    EXPECT_EQ(node->calls, 3);

    const Own<Probe> probe = Probe::create(1);
    node->run(Forever::create(probe));
    pass();
    pass(1.25f);
    EXPECT_FLOAT_EQ(probe->seen.back(), 0.25f);

    node->stopAllMotions();
    node->calls = 0;
    // The action uses up no time, so without a limit of one round a frame the first pass() would
    // never return.
    node->run(Forever::create(act()));
    pass();
    pass();
    EXPECT_EQ(node->calls, 2) << "one round a frame";
}

TEST_F(MotionTest, TheLastStepCanReplaceOrStopItsOwnSequence) {
    const Own<Doer> after = Doer::create();
    Own<Motion> sequence = Sequence::create({act(), call({after.get(), &Doer::act})});
    // The step stops the very sequence that is running it; the test's own reference keeps that
    // object alive meanwhile.
    node->deed = [&] { node->stopMotion(sequence); };
    node->run(sequence);
    pass();
    EXPECT_EQ(after->calls, 0) << "the rest does not run";

    sequence = Sequence::create({delay(0), act()});
    // Here the step starts its own sequence again. The new run has to wait for the next frame:
    // neither delay(0) nor the call takes time, so it would otherwise restart within the same
    // pass() without end.
    node->deed = [&] {
        node->stopAllMotions();
        node->run(sequence);
    };
    node->calls = 0;
    node->run(sequence);
    pass();
    EXPECT_EQ(node->calls, 1) << "restarted for the next frame";
    pass();
    EXPECT_EQ(node->calls, 2);
    EXPECT_EQ(node->runningMotions(), 1);
}

TEST_F(MotionTest, AnActionCanRemoveItsNode) {
    int alive = 1;
    Doer* leaver = Doer::create();
    leaver->alive = &alive;
    // From here on the screen keeps the leaver alive, so its removal destroys it and the pointer
    // must not be used after pass(). Neither of the two later calls may be made.
    screen->addChild(leaver);
    const Own<Doer> after = Doer::create();
    leaver->run(Together::create({Sequence::create({removeSelf(), call({after.get(), &Doer::act})}),
                                  call({after.get(), &Doer::act}), moveBy(1, {9, 9})}));
    pass();
    EXPECT_EQ(alive, 0);
    EXPECT_EQ(after->calls, 0);
}

TEST_F(MotionTest, WaitsWhileItsNodeIsOffStageAndEndsWithIt) {
    int alive = 1;
    // This node never joins the screen, so nothing owns it beyond pass(), and its action must not
    // keep it alive.
    Doer* waiting = Doer::create();
    waiting->alive = &alive;
    waiting->run(moveTo(1, {10, 0}));
    pass();
    EXPECT_EQ(alive, 0);

    loop().motions().runFree(Sequence::create({delay(0.5f), act()}));
    loop().replace(Screen::create());
    pass();
    pass(1);
    EXPECT_EQ(node->calls, 1) << "free actions outlive the screen";
}

TEST_F(MotionTest, CanBeSteppedBeforeItsFirstFrame) {
    node->run(progressFromTo(1, 0, 100));
    Motion* place = node->run(MoveTo::create(1, {100, 0}));
    // Takes the place of the first frame, so the following 0.5 counts in full and x gets halfway
    // to 100. Without it x would still be 0.
    place->step(0);
    pass(0.5f);
    EXPECT_FLOAT_EQ(node->position().x, 50);
}

// One action of one second and the property it changes, with the values expected after half and
// after all of that time.
struct Ready {
    const char* what;
    Span* (*make)();
    float (*value)(const Node&);
    float half, whole;
};

TEST_F(MotionTest, MovesScalesAndTurns) {
    // Each case starts at x 10, scale 2 and no rotation. The relative scale multiplies: 2 * 4 = 8,
    // with 5 halfway. The heights of the Bezier points are 0, 8, 8, 0, which gives 3 + 3 = 6 in
    // the middle. The orbit narrows the node by the cosine: 2 * cos 60 = 1, then 2 * cos 120 = -1.
    // The eased move has covered a quarter of its 40 at half time, so x is 20.
    const Ready cases[] = {
        {"moveTo",
         [] {
             return moveTo(1, {30, 0});
         },
         [](const Node& n) { return n.position().x; }, 20, 30},
        {"moveBy",
         [] {
             return moveBy(1, {30, 0});
         },
         [](const Node& n) { return n.position().x; }, 25, 40},
        {"jumpBy",
         [] {
             return jumpBy(1, {0, 0}, 8, 1);
         },
         [](const Node& n) { return n.position().y; }, 8, 0},
        {"jumpTo",
         [] {
             return jumpTo(1, {20, 0}, 8, 2);
         },
         [](const Node& n) { return n.position().x; }, 15, 20},
        {"bezierBy",
         [] {
             return bezierBy(1, {0, 8}, {0, 8}, {0, 0});
         },
         [](const Node& n) { return n.position().y; }, 6, 0},
        {"bezierTo",
         [] {
             return bezierTo(1, {10, 8}, {10, 8}, {10, 0});
         },
         [](const Node& n) { return n.position().y; }, 6, 0},
        {"scaleTo", [] { return scaleTo(1, 4, 1); }, [](const Node& n) { return n.scaleX(); }, 3,
         4},
        {"scaleBy", [] { return scaleBy(1, 4, 1); }, [](const Node& n) { return n.scaleX(); }, 5,
         8},
        {"rotateTo", [] { return rotateTo(1, 720); }, [](const Node& n) { return n.rotation(); },
         360, 720},
        {"rotateBy", [] { return rotateBy(1, -90); }, [](const Node& n) { return n.rotation(); },
         -45, -90},
        {"skewTo",
         [] {
             return skewTo(1, {10, 0});
         },
         [](const Node& n) { return n.skew().x; }, 5, 10},
        {"orbitCamera", [] { return orbitCamera(1, 1, 0, 0, 120, 0, 0); },
         [](const Node& n) { return n.scaleX(); }, 1, -1},
        {"ease",
         [] {
             return static_cast<Span*>(Ease::create(moveBy(1, {40, 0}), ease::rateIn, 2));
         },
         [](const Node& n) { return n.position().x; }, 20, 50},
    };
    for (const Ready& each : cases) {
        node->setPosition({10, 0});
        node->setScale(2);
        node->setRotation(0);
        node->setSkew({});
        // The copy runs instead of the original, so a copy() that loses a parameter fails here.
        Motion* copy = static_cast<Motion*>(each.make()->copy());
        node->run(copy);
        pass();
        pass(0.5f);
        EXPECT_FLOAT_EQ(each.value(*node), each.half) << each.what;
        pass(0.5f);
        EXPECT_FLOAT_EQ(each.value(*node), each.whole) << each.what;
    }
}

TEST_F(MotionTest, ChangesColoursOnlyOfTintedNodes) {
    // Fading out starts from 255, not from the 9 given here. Tinting adds to each channel and
    // stops at the limits: 255 - 100 = 155, but 0 + 400 = 255.
    ColorSheet* sheet = ColorSheet::create({255, 0, 0, 9}, {1, 1});
    screen->addChild(sheet);
    for (Node* each : {static_cast<Node*>(sheet), static_cast<Node*>(node.get())}) {
        each->run(fadeOut(1));
        each->run(tintBy(1, -100, 400, 0));
    }
    pass();
    EXPECT_EQ(sheet->opacity(), 255);
    pass(1);
    EXPECT_EQ(sheet->opacity(), 0);
    EXPECT_EQ(sheet->color(), (Rgb{155, 255, 0}));
    EXPECT_EQ(node->runningMotions(), 0);
}

TEST_F(MotionTest, ABlinkingNodeIsVisibleAtTheEnd) {
    // The first frame hides the node, so it has to be shown again both when the action is cut
    // short and when it runs out.
    for (const bool stopped : {true, false}) {
        node->run(blink(1, 2));
        pass();
        EXPECT_FALSE(node->visible());
        stopped ? node->stopAllMotions() : pass(1);
        EXPECT_TRUE(node->visible());
    }
}

TEST(EaseTest, Curves) {
    struct Case {
        Ease::Curve curve;
        float rate, at, expected;
    };
    // Some cases lie where the plain formula fails: a root has no value at -0.1, and exponentialIn
    // would give about 0.001 instead of 0 at the start. The back curves leave the range from 0 to
    // 1.
    const Case cases[] = {
        {ease::backIn, 1, 0.5f, -0.0876975f}, {ease::backOut, 1, 0.5f, 1.0876975f},
        {ease::rateIn, 2, 0.5f, 0.25f},       {ease::rateOut, 2, 0.25f, 0.5f},
        {ease::rateOut, 2, -0.1f, 0},         {ease::sineIn, 1, 0.5f, 0.2928932f},
        {ease::sineOut, 1, 0.5f, 0.7071068f}, {ease::exponentialIn, 1, 0.5f, 0.03125f},
        {ease::exponentialIn, 1, 0, 0},       {ease::elasticOut, 1, 0.3f, 0.875f},
        {ease::elasticOut, 1, 0, 0},          {ease::elasticOut, 1, 1, 1},
    };
    for (const Case& each : cases)
        EXPECT_NEAR(each.curve(each.at, each.rate), each.expected, 1e-5) << &each - cases;
}

} // namespace
