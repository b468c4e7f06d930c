#include "Classes/UI/GameControls/obstacle.h"

#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/application/messages.h"

#include <utility>

namespace Hollowmere {

namespace {

/** Covers a disabled button, which would ignore the tap. */
class Obstacle : public pane::Node {
public:
    bool init(const pyx_singlebyte::XString& text) {
        text_ = text;
        setTouchFlags(kTakesClicks);
        return true;
    }

    unsigned qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) override {
        // A button that is disabled while it is held gets its click here.
        if (event == kTouchPress) isPressed_ = true;
        if (event == kTouchClick && std::exchange(isPressed_, false)) refuse(text_);
        return event & touchFlags();
    }

private:
    pyx_singlebyte::XString text_;
    bool isPressed_ = false;
};

} // namespace

void enableUnless(pane::MenuItem* button, const pyx_singlebyte::XString& obstacle) {
    constexpr int kTag = 0x0b57, kFront = 1000;
    if (!button) return;
    button->setEnabled(obstacle.IsEmpty());
    button->removeChildByTag(kTag);
    if (obstacle.IsEmpty()) return;
    auto* cover = pane::pooled<Obstacle>(obstacle);
    cover->setContentSize(button->contentSize());
    button->addChild(cover, kFront, kTag);
    button->addTouchFlags(kTouchChildren);
}

} // namespace Hollowmere
