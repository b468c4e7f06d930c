/*
 * Gives buttons and switches their response to touches. The picture and text buttons run a short
 * scale motion when they are pressed and return to a stored rest scale when released; both ignore
 * presses while disabled. The text button also fits its letters to its width and keeps the colours
 * of text and background in step. The switch has to find its parts in `prepare` first; after that
 * taps, swipes and calls from code all pass through `activateBtn`, which moves the slider and then
 * notifies.
 */
#include "Classes/UI/Controller/common_buttons.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/text_layout.h"
#include "framework/log.h"

#include <cmath>

namespace Hollowmere {

namespace {

constexpr unsigned kButtonFlags = kTakesClicks | kTouchChildren;
// With this tag a new press motion can replace the old one, and `selected` can tell whether one is
// still running.
constexpr int kPressMotion = int(0xC0C05002);
constexpr float kPressSeconds = 0.1f;
constexpr float kSmallestFont = 12;
constexpr float kTextMargin = 8; // margin above and below several lines, together
// The width that texts leave free at both ends of a button, together
constexpr float kBesideLines = 12, kBesideLine = 28; // several lines, and a long one
constexpr float kSwitchSeconds = 0.4f;
constexpr pane::Rgb kDisabledBackground{120, 120, 120}, kDisabledText{200, 206, 210};
constexpr float kStillStep = 0.0001f; // below this movement a swipe counts as a tap

// Sets one value for the whole tree, so differing opacities below the node are lost. Nodes without
// a tint are skipped, but their children are still visited.
void setOpacityOfAll(pane::Node& node, uint8_t opacity) {
    if (auto* tinted = dynamic_cast<pane::Tinted*>(&node)) tinted->setOpacity(opacity);
    for (pane::Node* child : node.children()) setOpacityOfAll(*child, opacity);
}

// The old motion has to stop first, or two motions would set the scale at the same time.
void runPressMotion(pane::Node& button, pane::Motion* motion) {
    button.stopMotionByTag(kPressMotion);
    motion->setTag(kPressMotion);
    button.run(motion);
}

} // namespace

ImageButton::ImageButton() {
    setTouchFlags(kButtonFlags);
}

void ImageButton::selected() {
    if (!enabled()) return;
    ImageItem::selected();
    if (!pressEffect_) return;
    // During the effect the present scale is not the original one, so it is not stored.
    if (!motionByTag(kPressMotion)) restScale_ = {scaleX(), scaleY()};
    // At a rest scale of 1 the button goes to 1.1 wide and 0.7 high, then back to 1 within 0.2
    // seconds, even if the finger stays down.
    runPressMotion(*this,
                   pane::Sequence::create(
                       {pane::scaleTo(kPressSeconds, 1.1f * restScale_.x, 0.7f * restScale_.y),
                        pane::scaleTo(kPressSeconds, restScale_.x, restScale_.y)}));
}

void ImageButton::unselected() {
    if (!enabled() || !isSelected()) return; // it may have been pressed before it was enabled
    ImageItem::unselected();
    if (pressEffect_)
        runPressMotion(*this, pane::scaleTo(kPressSeconds, restScale_.x, restScale_.y));
}

// The button is released before it is disabled, since `unselected` does nothing once `enabled()`
// is false.
void ImageButton::setEnabled(bool enabled) {
    if (!enabled && isSelected()) unselected();
    ImageItem::setEnabled(enabled);
}

// The callback runs on the press itself; the end of the touch only restores the look. The returned
// bits are those of the event that the button takes, also while it is disabled.
unsigned CommandButton::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    const pane::Own<CommandButton> held = this; // the callback may close its dialog
    if (enabled()) {
        if (event == kTouchPress) {
            selected();
            activate();
        } else if (event == kTouchLeave) {
            unselected();
        }
    }
    return event & touchFlags();
}

CMenuTTFLabel::CMenuTTFLabel() {
    setTouchFlags(kButtonFlags);
}

CMenuTTFLabel* CMenuTTFLabel::create(pane::Node* label, pane::Link<pane::Object*> callback) {
    return pane::pooled<CMenuTTFLabel>(label, callback);
}

void CMenuTTFLabel::setString(const char* text) {
    if (auto* shown = dynamic_cast<pane::Label*>(label())) shown->setText(text);
    fitText();
}

// Works from the size stored on the first call, not from the present one, so a short text after a
// long one gets its large letters back. A label without a fixed width has nothing to fit.
void CMenuTTFLabel::fitText() {
    auto* shown = dynamic_cast<pane::Label*>(label());
    if (!shown || shown->dimensions().width <= 0) return;
    if (fontSize_ <= 0) fontSize_ = shown->fontSize();
    const auto [width, height] = shown->dimensions();
    const auto measure = [&](float size, float wrapWidth) {
        return pane::measureText(shown->text(), shown->font(), size, wrapWidth);
    };
    float size = fontSize_;
    const float wrapped = measure(size, width - kBesideLines).height;
    // True only if the text needs more than one line and these lines fit into the height. With two
    // lines of 28, a button 64 high has 56 left and wraps; one 60 high has 52, so its text is
    // shrunk to one line instead, down to about the smallest size.
    const bool wraps = wrapped > measure(size, 0).height && wrapped <= height - kTextMargin;
    while (!wraps && size > kSmallestFont && measure(size, 0).width > width - kBesideLine) --size;
    if (size != shown->fontSize()) shown->setFontSize(size);
}

// Before the first `fitText` the stored size is 0, so the answer is false.
bool CMenuTTFLabel::textIsShrunk() const {
    const auto* shown = dynamic_cast<pane::Label*>(label());
    return shown && shown->fontSize() < fontSize_;
}

void CMenuTTFLabel::selected() {
    if (!enabled()) return;
    MenuItem::selected();
    if (!pressEffect_) return;
    // One scale is stored for both axes, so the button is expected to be scaled evenly. Unlike the
    // picture button, it stays enlarged until it is released.
    if (!motionByTag(kPressMotion)) restScale_ = scaleX();
    runPressMotion(*this, pane::scaleTo(kPressSeconds, 1.2f * restScale_, 1.2f * restScale_));
}

void CMenuTTFLabel::unselected() {
    if (!enabled() || !isSelected()) return;
    MenuItem::unselected();
    if (pressEffect_) runPressMotion(*this, pane::scaleTo(kPressSeconds, restScale_, restScale_));
}

void CMenuTTFLabel::setEnabled(bool enabled) {
    if (!enabled && isSelected()) unselected(); // else it would keep its pressed look
    LabelItem::setEnabled(enabled);
    // Enabling paints the background white, so a colour given to `setBackgroundColor` earlier has
    // to be set again afterwards.
    setBackgroundColor(enabled ? pane::Rgb{255, 255, 255} : kDisabledBackground);
}

/** The letters are pale on the background of a disabled button, also if the button is enabled. */
void CMenuTTFLabel::setColor(pane::Rgb color) {
    // The requested colour is kept even while the pale one is shown, so that it can return later.
    textColor_ = color;
    LabelItem::setColor(backgroundColor_ == kDisabledBackground ? kDisabledText : color);
}

void CMenuTTFLabel::setOpacity(uint8_t opacity) {
    LabelItem::setOpacity(opacity);
    showBackground();
}

void CMenuTTFLabel::setBackgroundColor(pane::Rgb color) {
    // While the background is grey, the label holds the pale colour, so the real one comes from
    // `textColor_`. The new background must be stored before `setColor`, which decides by it. A
    // red text thus turns pale when disabled and red again when enabled.
    const pane::Rgb text =
        backgroundColor_ == kDisabledBackground ? textColor_ : LabelItem::color();
    backgroundColor_ = color;
    setColor(text);
    showBackground();
}

void CMenuTTFLabel::addChild(pane::Node* child, int z, int tag) {
    LabelItem::addChild(child, z, tag);
    // A background that arrives late takes over the colour and opacity the button has by now.
    if (tag == NodeUtil::kBackgroundTag) showBackground();
}

void CMenuTTFLabel::showBackground() {
    auto* background = dynamic_cast<pane::Tinted*>(NodeUtil::getBgImg(this));
    if (!background) return;
    background->setColor(backgroundColor_);
    background->setOpacity(opacity());
}

CheckBoxButton::CheckBoxButton() {
    setTouchFlags(kTakesClicks | kTakesSlides);
}

bool CheckBoxButton::prepare() {
    track_ = dynamic_cast<CommonClipLayer*>(childByTag(1));
    slider_ = track_ ? track_->childByTag(2) : nullptr;
    title_ = childByTag(3);
    // A missing track also leaves the slider null. If just the title is missing, the slider is
    // cleared too, since `activateBtn` takes a slider as the sign that the switch is ready.
    if (!slider_ || !title_) {
        PYX::Log("CheckBoxButton config is wrong,tag=[%d]", getUITag());
        slider_ = nullptr;
        return false;
    }
    const pane::Size size = slider_->contentSize();
    // The title is a child of the switch and the slider a child of the track, so the centre of the
    // slider goes through world coordinates to place the title on it.
    titleSlides_ = title_->contentSize().width <= size.width;
    if (titleSlides_)
        title_->setPosition(toLocal(slider_->toWorld({size.width / 2, size.height / 2})));
    setChecked(false);
    return true;
}

void CheckBoxButton::place(pane::Node* node, pane::Vec2 position, bool animate) {
    // A move that is still running would otherwise overwrite the new position.
    node->stopAllMotions();
    if (animate)
        node->run(pane::moveTo(kSwitchSeconds, position));
    else
        node->setPosition(position);
}

bool CheckBoxButton::activateBtn(bool on, bool notify, bool animate, bool switchable) {
    if (!slider_) return false;
    switchable_ = switchable;
    if (switchable) {
        on_ = on;
        const float width = slider_->contentSize().width;
        // "On" puts the slider at 0, "off" aligns its right end with that of the track. A slider
        // of 100 in a track of 60 stands at 0 or -40, and the middle of its title at 50 or 10.
        const float x = on ? 0 : track_->contentSize().width - width;
        place(slider_, {x, 0}, animate);
        if (titleSlides_) place(title_, {x + width / 2, title_->position().y}, animate);
    }
    // The callback comes last, so it already reads the new state from `getChecked`.
    if (notify) activate();
    return true;
}

void CheckBoxButton::setTitle(const pyx_singlebyte::XString& title) {
    if (auto* label = dynamic_cast<CTTFLabel*>(title_.get())) label->setText(title);
}

void CheckBoxButton::setEnabled(bool enabled) {
    constexpr uint8_t kPale = 110;
    // The tree is only repainted when the state changes, so repeated calls leave the opacities
    // alone.
    if (enabled != this->enabled()) setOpacityOfAll(*this, enabled ? 255 : kPale);
    MenuItem::setEnabled(enabled);
}

unsigned CheckBoxButton::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch* touch) {
    // Keeps the switch alive until the return, in case the callback releases it.
    const pane::Own<CheckBoxButton> held = this;
    if (!enabled()) return event & touchFlags();
    if (event == kTouchClick) {
        SecondTap::rest();
        activateBtn(!on_, true, true, switchable_);
    } else if (event == kTouchSlideEnd) {
        // Only the last movement of the finger counts, not the whole swipe: 3 to the right
        // switches on, 3 to the left off, and none toggles like a tap. A swipe passes true for
        // `switchable`, whereas a tap keeps the stored setting.
        const float step = touch->location().x - touch->previousLocation().x;
        activateBtn(std::fabs(step) < kStillStep ? !on_ : step > 0, true, true, true);
    }
    return event & touchFlags();
}

} // namespace Hollowmere
