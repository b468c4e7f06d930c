#include "Classes/UI/Dialog/main_screen/button_arrow.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

using pane::Vec2;

namespace {

// Tags of the screen's motions
constexpr int kBlinkLater = -11, kPointLater = -14, kRemindLater = -16, kKeepPointing = -18;
constexpr float kSoon = 0.5f;   // seconds
constexpr float kUntilGone = 0; // the arrow stays as long as its button is in view
constexpr int kWords = 1;       // tag of the arrow's words
// Tags of the arrow's motions
constexpr int kShownForAWhile = -12, kBounce = -13, kBounceUntilFollowed = -23;

/** The button grows three times in front of a light. It stays as clear as usual, because it asks
 *  for a tap. */
void shine(MainFuncBtn& button) {
    constexpr int kBeats = -24, kLight = 0x11947;
    constexpr float kHalf = 1.f / 6, kLarge = 1.16f, kLightSize = 1.7f;
    constexpr int kTimes = 3;
    button.stopMotionByTag(kBeats);
    button.setPressEffect(false); // otherwise a tap would keep the size of that moment
    pane::Motion* beats = pane::Sequence::create(
        {pane::Repeat::create(pane::Sequence::create({pane::scaleTo(kHalf, kLarge, kLarge),
                                                      pane::scaleTo(kHalf, 1, 1)}),
                              kTimes),
         InvokeAction::create([&button] { button.setPressEffect(true); })});
    beats->setTag(kBeats);
    button.run(beats);
    button.removeChildByTag(kLight);
    pane::Sprite* light = pane::Sprite::create("ui/image/place/halo.png");
    if (!light) return;
    const pane::Size size = button.contentSize();
    light->setPosition({size.width / 2, size.height / 2});
    light->setScale(kLightSize * size.width / light->contentSize().width);
    light->setOpacity(0);
    button.addChild(light, -1, kLight);
    light->run(pane::Sequence::create(
        {pane::Repeat::create(
             pane::Sequence::create({pane::fadeTo(kHalf, 255), pane::fadeTo(kHalf, 90)}), kTimes),
         pane::fadeOut(kHalf), pane::hide()}));
}

} // namespace

CMainGameLayer& ButtonArrow::display() {
    return static_cast<CMainGameLayer&>(*this);
}

bool ButtonArrow::isShowingWay() {
    return display().motionByTag(kRemindLater);
}

bool ButtonArrow::isShowingWayTo(int tag) {
    const bool pointsThere = arrow_ && arrow_->visible() && shown_ && shown_->tag() == tag;
    return pointsThere || (isShowingWay() && way_ == tag);
}

/** With 0 seconds it stays until the next event. While a dialog is open there is no arrow. */
void ButtonArrow::pointAt(pane::Node& button, Side side, float seconds, int bounceTag) {
    if (!arrow_ || !takeTurn(Voice::Arrow, &display()) || !isShownIn(display(), &button)) return;
    shown_ = &button;
    struct Pointing {
        float rotation;
        RelativePlace place; // the anchors of a node: 8 above, 2 below, 4 left, 6 right
        Vec2 away;
    };
    static constexpr Pointing kPointing[] = {{0, {8, 2, {}, {}}, {0, 10}},
                                             {180, {2, 8, {}, {}}, {0, -10}},
                                             {-90, {4, 6, {}, {}}, {-10, 0}}};
    // In a column, the arrow would lie on the button above.
    if (side == Above && button.parent() == display().sideBar().node()) side = Left;
    const Pointing& pointing = kPointing[side];
    constexpr int kBelowDialogs = 20000, kOverAll = 40200;
    // An arrow that stays long must be below the dialogs that the player opens meanwhile.
    display().reorderChild(arrow_, bounceTag == kBounceUntilFollowed ? kBelowDialogs : kOverAll);
    arrow_->stopAllMotions();
    SetShown(arrow_->childByTag(kWords), false);
    arrow_->setRotation(pointing.rotation);
    // It would hide what stands in the street: signs over heads, and names.
    constexpr float kSmall = 0.6f;
    arrow_->setScale(bounceTag == kBounceUntilFollowed ? kSmall : 1);
    arrow_->setVisible(true);
    NodeUtil::setPosWithRefNode(arrow_, &button, &button, pointing.place);
    if (seconds != kUntilGone) {
        pane::Motion* shown = pane::Sequence::create({pane::delay(seconds), pane::hide()});
        shown->setTag(kShownForAWhile);
        arrow_->run(shown);
    }
    pane::Motion* bounce = pane::Forever::create(pane::Sequence::create(
        {pane::moveBy(0.3f, pointing.away), pane::moveBy(0.2f, pointing.away * -1)}));
    bounce->setTag(bounceTag);
    arrow_->run(bounce);
    if (bounceTag == kBounceUntilFollowed) return;
    const auto leave = [this, target = pane::Weak<pane::Node>(&button)] {
        if (!isShownIn(display(), target)) arrow_->setVisible(false);
    };
    arrow_->run(pane::Forever::create(
        pane::Sequence::create({pane::delay(0.1f), InvokeAction::create(leave)})));
}

void ButtonArrow::pointLater(int tag, Side side, float seconds) {
    forgetArrowTarget();
    callAfter(display(), kPointLater, kSoon, [this, tag, side, seconds] {
        pane::Node* button = display().findButton(tag);
        if (!button) return;
        if (button->motionByTag(kFlyIn)) { // the button would move away from the arrow
            display().landAll();
            display().showMissedCorner();
        }
        pointAt(*button, side, seconds, kBounce);
    });
}

void ButtonArrow::arrowToNode() {
    if (!arrowTarget_) return;
    callAfter(display(), kPointLater, kSoon, [this] {
        if (arrowTarget_) pointAt(*arrowTarget_, Below, kUntilGone, kBounce);
    });
}

void ButtonArrow::keepPointingAt(pane::Node& button) {
    constexpr float kOften = 0.1f;
    awaited_ = &button;
    keepPointing();
    if (display().motionByTag(kKeepPointing)) return;
    pane::Motion* motion = pane::Forever::create(pane::Sequence::create(
        {pane::delay(kOften), InvokeAction::create([this] { keepPointing(); })}));
    motion->setTag(kKeepPointing);
    display().run(motion);
}

/** The button may move, and other arrows may take this one's place for a while. */
void ButtonArrow::keepPointing() {
    if (!arrow_ || !awaited_ || !awaited_->parent()) return;
    const bool pointsThere = arrow_->motionByTag(kBounceUntilFollowed);
    // Some dialogs hide the button but leave the map, and with it the arrow, in view.
    if (pointsThere)
        arrow_->setVisible(awaited_->visible() && takeTurn(Voice::LastingArrow, &display()));
    const Vec2 place = awaited_->parent()->toWorld(awaited_->position());
    const bool isWrong =
        pointsThere ? arrow_->visible() && place != awaitedPlace_ : !arrow_->visible();
    if (!isWrong || !takeTurn(Voice::Arrow, &display()) || !isShownIn(display(), awaited_)) return;
    awaitedPlace_ = place;
    pointAt(*awaited_, Below, kUntilGone, kBounceUntilFollowed);
    tellNews();
}

void ButtonArrow::tellNews() {
    pane::Node* words = arrow_->childByTag(kWords);
    if (!words) {
        words = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("arrow_words", arrow_);
        if (!words) return;
        words->setTag(kWords);
        arrow_->reorderChild(words, -1);
        arrow_->setTouchFlags(kTouchReachable | kTouchChildren);
    }
    constexpr float kArrow = 0.28f;   // its share of their plate
    words->setAnchor({kArrow, 0.5f}); // beside the arrow, which is turned
    words->setRotation(-arrow_->rotation());
    words->setScale(1 / arrow_->scaleX());
    words->setPosition({0, arrow_->contentSize().height / 2});
    words->setVisible(true);
    arrow_->setTouchMargin(words->boundingBox().size.width); // taps must reach them there
}

void ButtonArrow::endPointing() {
    awaited_ = nullptr;
    display().stopMotionByTag(kKeepPointing);
    if (!arrow_ || !arrow_->motionByTag(kBounceUntilFollowed)) return;
    arrow_->stopAllMotions();
    arrow_->setVisible(false);
}

void ButtonArrow::dismissArrow() {
    display().stopMotionByTag(kPointLater);
    display().stopMotionByTag(kRemindLater);
    if (arrow_ && !arrow_->motionByTag(kBounceUntilFollowed)) arrow_->setVisible(false);
}

void ButtonArrow::leaveRewardTarget() {
    if (!arrowTarget_ || arrowTarget_->tag() != buttonOf(Feature::TotalLoginAward) || !arrow_)
        return;
    arrow_->stopAllMotions();
    arrow_->setVisible(false);
}

void ButtonArrow::showWay(int tag, int times) {
    constexpr float kIdle = 9; // seconds
    way_ = tag;
    display().landAll();
    display().openWaiting(tag);
    showButton(tag, kUntilGone);
    const auto remind = [this, tag, times] {
        const pane::Node* button = display().findButton(tag);
        if (takeTurn(Voice::Arrow, &display()) && isShownIn(display(), button))
            showWay(tag, times - 1);
    };
    if (times > 1) callAfter(display(), kRemindLater, kIdle, remind);
}

void ButtonArrow::DelayFunctionCallback(int tag) {
    showButton(tag, 3);
}

void ButtonArrow::showButton(int tag, float seconds) {
    display().stopMotionByTag(kRemindLater);
    display().stopMotionByTag(kBlinkLater);
    display().stopMotionByTag(kPointLater);
    if (tag / 100 == 46) {
        display().setFuncBtnOpenOrClose(true);
        pointLater(tag, Above, seconds);
    } else if (tag / 100 == 51) {
        display().openRewardScdTools(true);
        pointLater(tag, Left, seconds);
    } else if (tag / 100 == 53) {
        display().openAthleticsScdTools(true);
        pointLater(tag, Left, seconds);
    } else if (tag == buttonOf(Feature::Home)) {
        pointLater(tag, Below, 5);
    }
    callAfter(display(), kBlinkLater, kSoon, [this, tag] {
        if (MainFuncBtn* button = display().findButton(tag)) shine(*button);
    });
}

} // namespace Hollowmere
