/*
 * Runs actions on nodes frame by frame and checks what they leave behind: call totals, touch
 * flags, a colour, and the part of a texture that a sprite shows. Most tests hand an action to a
 * node on the shared screen and let pass() move the time on. The texture animation is driven by
 * hand instead, from start() through update() at chosen progress values to stop(), so its frame
 * limits can be checked without a clock.
 */
#include "Classes/UI/Controller/game_actions.h"

#include "Classes/map/tpxml_animate.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "tests/engine/loop_stage.h"

using namespace Hollowmere;

namespace {

class GameActions : public LoopStage {};

// Sums the bound argument, so one call with 3 and three calls with 1 both give 3; the tests choose
// the argument to suit.
struct Count {
    int calls = 0;
    void add(int by) { calls += by; }
};

TEST_F(GameActions, CallsAndFlagsFollowTheOrderOfTheSequence) {
    Count count;
    auto* node = pane::Node::create();
    screen->addChild(node);
    auto* call = new PYX::AsynchDelegate<void(int)>(&count, &Count::add, 3);
    node->run(pane::Sequence::create(
        {pane::delay(1), InvokeAction::create(call), TouchFlagsAction::create(0x20000E00)}));
    // The first pass starts the sequence at time 0. After 0.5 s the delay still holds; at 1.1 s
    // the call and the flags both follow within one frame.
    pass(0);
    pass(0.5f);
    EXPECT_EQ(count.calls, 0);
    EXPECT_EQ(node->touchFlags(), 0u);
    pass(0.6f);
    EXPECT_EQ(count.calls, 3);
    EXPECT_EQ(node->touchFlags(), 0x20000E00u);
}

TEST_F(GameActions, ATimedCallIsRepeatedInEachFrame) {
    Count count;
    PYX::AsynchDelegate<void(int)> call(&count, &Count::add, 1);
    screen->run(TimeFunctionAction::create(1, &call));
    // The first frame counts as time 0, whatever its length. The frames after 1 s show that the
    // calls stop.
    for (int i = 0; i < 20; ++i) pass(0.25f);
    EXPECT_EQ(count.calls, 5); // at 0, 0.25 ... 1 s
}

TEST_F(GameActions, TintsFromOneColourToAnother) {
    auto* sheet = pane::ColorSheet::create();
    screen->addChild(sheet);
    sheet->run(TintColorAction::create(2, {255, 0, 100}, {0, 0, 200}));
    pass(0);
    EXPECT_EQ(sheet->color(), (pane::Rgb{255, 0, 100}));
    pass(1);
    // Halfway, red is 127.5 and loses its fraction, and blue is 150.
    EXPECT_EQ(sheet->color(), (pane::Rgb{127, 0, 150}));
}

/** Four frames of 20x40 in a texture of 80x40; the second one is shown lower and to the right. */
constexpr const char* kFrames = R"(
  <A Locate="0;0" Size="0.25;1" Duraion="100"/>
  <B Locate="0.25;0" Size="0.25;1" OpacityOffset="0.125;0.5" Duraion="50"/>
  <C Locate="0.5;0" Size="0.25;1" Duraion="250"/>
  <D Locate="0.75;0" Size="0.25;1" Duraion="0"/>)";

TEST_F(GameActions, SetsTheFrameOfAnAnimation) {
    pane::Image image;
    image.width = 80;
    image.height = 40;
    image.rgba.assign(size_t(80) * 40 * 4, 255);
    pane::Texture* texture = pane::Texture::create(image);
    // The frame times add up to 400, so the limits lie at 0.25, 0.375 and 1, and D with its time
    // of 0 is never shown. With a Duration of 400 the four frames share the time equally and D
    // appears from 0.75.
    const std::pair<const char*, std::vector<std::pair<float, float>>> cases[] = {
        {"", {{0, 0}, {0.24f, 0}, {0.27f, 20}, {0.39f, 40}, {1, 40}}},
        {"Duration='400'", {{0, 0}, {0.26f, 20}, {0.51f, 40}, {0.76f, 60}, {1, 60}}},
    };
    for (const auto& [duration, frames] : cases) {
        pyx_singlebyte::XmlParse document;
        const std::string text = std::string("<tpxml><RelativeParams Footstep='0.125;1' "
                                             "Box='160;80' Step='0.5' ") +
                                 duration + ">" + kFrames + "</RelativeParams></tpxml>";
        ASSERT_TRUE(document.Parse(text.c_str()));
        TpxmlAnimate* animation = TpxmlAnimate::create(document, texture);
        ASSERT_TRUE(animation);
        EXPECT_FLOAT_EQ(animation->duration(), 0.4f);
        EXPECT_FLOAT_EQ(animation->scale(), 2);
        EXPECT_EQ(animation->stepLength(), 80);
        // The foot lies 10 pixels into a 20 pixel frame. B is shown 10 pixels further right and 20
        // lower, so its anchor moves to 0 and 20 / 40.
        EXPECT_EQ(animation->frames()[1].anchor, (pane::Vec2{0, 0.5f}));

        auto* sprite = pane::Sprite::create(texture);
        animation->start(sprite);
        for (const auto& [progress, left] : frames) {
            animation->update(progress);
            EXPECT_EQ(sprite->textureRect().left(), left) << duration << " at " << progress;
        }
        animation->stop();
    }
    EXPECT_FALSE(TpxmlAnimate::create(pyx_singlebyte::XmlParse(), texture));
}

} // namespace
