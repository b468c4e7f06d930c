/*
 * Builds a complete screen from panels, text, a scrolling list, a button, a progress bar and a
 * moving star, then runs frames and touches it. The stage's surface sends raw touches, Fingers
 * turns them into press, slide and click events for the running screen, and the nodes react.
 * Numbers are checked for motion, draw calls, clicks and scrolling, and two pictures are saved on
 * the way.
 */
#include "engine/label.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/nine_patch.h"
#include "engine/progress.h"
#include "engine/scroll.h"
#include "engine/sprite.h"
#include "tests/engine/stage.h"

using namespace pane;

namespace {

/** Sends a click for each finished touch, and a slide for each movement, to the node below the
 *  finger. */
class Fingers : public qkNativeTouchDispatcher {
public:
    void handleTouchesBegin(int, int[], float xs[], float ys[]) override {
        // Sets both points, so that a new touch does not seem to have moved from where the last
        // one ended.
        touch_->current = touch_->previous = {xs[0], ys[0]};
        slides_ = false;
        tell(kTouchPress);
    }
    void handleTouchesMove(int, int[], float xs[], float ys[]) override {
        touch_->previous = touch_->current;
        touch_->current = {xs[0], ys[0]};
        // Remembered until the next press: a touch that has moved ends as a slide and never as a
        // click, so dragging across a button does not trigger it.
        slides_ = true;
        tell(kTouchSlide);
    }
    void handleTouchesEnd(int, int[], float[], float[]) override {
        tell(slides_ ? kTouchSlideEnd : kTouchClick);
    }
    void handleTouchesCancel(int, int[], float[], float[]) override {}
    void handleKeypad(int) override {}
    void hookEvents(Node*, unsigned) override {}
    void unhookEvents(Node*) override {}

private:
    void tell(unsigned event) {
        // There may be no running screen; the event is then dropped.
        if (Screen* screen = Loop::shared().runningScreen())
            screen->qkDisptchTouchEvent(touch_->location(), event, touch_, kChildrenFirst);
    }

    Own<Touch> touch_ = Own<Touch>::adopt(new Touch);
    bool slides_ = false;
};

class Journey : public Stage {
protected:
    Journey() {
        const auto fingers = Own<qkNativeTouchDispatcher>::adopt(new Fingers);
        Loop::shared().setNativeTouchDispatcher(fingers);
    }

    // Positions count from the parent's lower left corner. The anchor is the middle unless a
    // caller chooses another.
    template <class T>
    T* put(Node* parent, T* node, Vec2 at, Vec2 anchor = {0.5f, 0.5f}) {
        node->setAnchor(anchor);
        node->setPosition(at);
        parent->addChild(node);
        return node;
    }
    // Anchored at the upper left, so a longer text grows downwards from its position.
    Label* write(Node* parent, const char* text, float size, Vec2 at, Rgb color,
                 Size dimensions = {}) {
        Label* label = Label::create(text, "default.ttf", size, dimensions, HAlign::Left);
        label->setColor(color);
        return put(parent, label, at, {0, 1});
    }
    // The center rectangle is the stretching part in pixels of the picture, and place is where the
    // panel goes in its parent. The size is set last, since the new patch starts without it.
    NinePatch* panel(Node* parent, const char* name, const Rect& center, const Rect& place) {
        const std::string path = "ui/image/common/" + std::string(name) + ".png";
        NinePatch* patch =
            put(parent, NinePatch::create(path.c_str(), {}, center), place.origin, {0, 0});
        patch->setContentSize(place.size);
        return patch;
    }
};

// Receives the button's callback, which needs an Object with a method of this signature.
class Counter : public Object {
public:
    void count(Object*) { ++clicks; }
    int clicks = 0;
};

TEST_F(Journey, TheEngineRunsAWholeScreen) {
    constexpr Rgb light{238, 225, 195}, gold{255, 231, 173}, ink{58, 32, 14};
    screen->addChild(ColorSheet::create({36, 58, 66, 255}, {1280, 720}));
    panel(screen, "panel/window", {64, 64, 512, 110}, {140, 60, 1000, 600});
    NinePatch* title = panel(screen, "panel/title", {120, 24, 40, 16}, {500, 610, 280, 68});
    put(title, Label::create("镖局告示", "default.ttf", 28), {140, 36})->setColor(gold);

    panel(screen, "panel/paper", {32, 32, 32, 32}, {190, 190, 430, 400});
    // The text starts 30 units inside the paper, which is 430 wide, and its width of 370 leaves
    // the same margin on the right.
    write(screen,
          "三月初七，有货自江南来，须经黑风岭送往京城。岭上近日多有山贼 (level 30) 出没，"
          "愿同行者请于日落之前到镖局领取令牌。\n\n报酬：银两 2,000，另赠好酒一坛。",
          22, {220, 560}, ink, {370, 0});

    ScrollView* list = ScrollView::create({430, 300});
    list->setPosition({670, 290});
    // The list needs the slide events for the drag below.
    list->setTouchFlags(kTouchReachable | kTouchSlide | kTouchSlideEnd);
    list->setDirection(ScrollDirection::Vertical);
    list->setContentSize({430, 800});
    // Starts at the lowest offset, which leaves room for the drag to raise it.
    list->setContentOffset(list->minOffset());
    for (int i = 0; i < 10; ++i) {
        // Rows are 80 apart and counted from the top: the first is at y 720 in a content height of
        // 800, the tenth at 0.
        NinePatch* row = panel(list, "panel/row", {18, 18, 28, 28}, {0, 720 - i * 80.f, 430, 76});
        put(row, Sprite::create("ui/image/icon/item/blade1.png"), {40, 38})->setScale(0.6f);
        write(row, ("第 " + std::to_string(i + 1) + " 位同行者").c_str(), 24, {84, 54}, light);
    }
    screen->addChild(list);

    // Owned here so that the target outlives the taps.
    const Own<Counter> counter = Own<Counter>::adopt(new Counter);
    ImageItem* button = ImageItem::create(Sprite::create("ui/image/common/button/gold_large.png"),
                                          Sprite::create("ui/image/common/button/jade_large.png"),
                                          nullptr, {counter.get(), &Counter::count});
    put(screen, button, {885, 150});
    put(button, Label::create("领取令牌", "default.ttf", 28), {120, 40})->setColor(ink);

    Sprite* fill = Sprite::create("ui/image/common/control/progress_fill.png");
    fill->setScaleX(0.6f);
    put(screen, ProgressBar::create(fill), {405, 150})->setPercentage(65);

    Sprite* star = put(screen, Sprite::create("ui/image/common/control/spinner.png"), {200, 130});
    star->run(Together::create({moveTo(1, {600, 130}), fadeTo(1, 100)}));
    surface.frames(1, 0); // the first step counts no time
    surface.frames(10, 0.05);
    // Ten steps of 0.05 are half of the second: 200 plus half of 400 is 400. One step moves the
    // star by 20, so the tolerance allows one step more or less. The opacity is likewise halfway
    // from 255 to 100.
    EXPECT_NEAR(star->position().x, 400, 21);
    EXPECT_NEAR(star->opacity(), 178, 9);
    save("journey_1");
    // The ten rows alone add thirty nodes, so this holds only if draw calls are joined.
    EXPECT_LT(Canvas::shared().drawCalls(), 20);

    // Touches count y from the top and nodes from the bottom, hence the subtraction.
    surface.tap(885, 720 - 150);
    EXPECT_EQ(counter->clicks, 1);
    const float before = list->contentOffset().y;
    // Moves the finger up by 150 inside the list. The check asks for more than 100, so part of the
    // way may be lost before scrolling starts.
    surface.drag({880, 400}, {880, 250});
    EXPECT_GT(list->contentOffset().y, before + 100);
    surface.press(885, 720 - 150);
    save("journey_2");
}

} // namespace
