/*
 * Implements bars of tabs of which one is chosen. TabBar finds the tab under a touch and activates
 * it with notification; the two kinds of bar then ask the delegate, mark the tab and run its
 * callback. One kind moves a slider and changes colors, the other switches each tab between two
 * pictures. Without notification, activateBtn changes only the look and the stored choice.
 */
#include "Classes/UI/Controller/tab_bars.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "engine/app.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

using pane::Node;

namespace {

constexpr float kSlideSeconds = 0.5f;
constexpr float kJumpSeconds = 0.01f;
constexpr pane::Rgb kChosen{255, 255, 0}, kOther{255, 255, 255};

} // namespace

TabBar::TabBar() {
    setTouchFlags(kTakesClicks | kTakesSlides);
}

void TabBar::setDelegate(CTabControlButtonDelegate* delegate) {
    // Null is ignored, so a delegate can be replaced but not removed.
    if (delegate) delegate_ = delegate;
}

void TabBar::setChoosedIndex(unsigned index) {
    // Stored first, so the index is kept even if the delegate refuses it or there is no such tab.
    chosen_ = index;
    activateBtn(index, false);
}

bool TabBar::refused(unsigned index) const {
    return delegate_ && !delegate_->BeforeUnitBtnActive(index);
}

unsigned TabBar::indexOf(int tag) const {
    for (unsigned i = 0; i < units().size(); ++i)
        if (units()[i]->tag() == tag) return i;
    return kNone;
}

bool TabBar::activateBtnByTag(int tag, bool notify) {
    // An unknown tag arrives as kNone, for which getUnit must give null; activateBtn then returns
    // false.
    return activateBtn(indexOf(tag), notify);
}

int TabBar::getBtnTagByIndex(unsigned index) const {
    const Node* tab = getUnit(index);
    return tab ? tab->tag() : kNoTag;
}

unsigned TabBar::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch* touch) {
    if (units().empty()) return 0;
    const unsigned answer = event & touchFlags(); // the callback may change the flags
    // A slide that ends on a tab chooses it just like a click.
    if (event != kTouchClick && event != kTouchSlideEnd) return answer;
    for (unsigned i = 0; i < units().size(); ++i) {
        const pane::Rect tab({}, units()[i]->contentSize());
        if (!units()[i]->visible() || !tab.contains(units()[i]->toLocal(touch->location())))
            continue;
        activateBtn(i, true);
        // The callback may have changed the tabs, so the loop must not go on after it.
        break;
    }
    return answer;
}

// Buttons as tabs

void CTabControlButton::mark(unsigned index, float seconds) {
    // The index must be valid, because units() is read without a test below; both callers check it
    // with getUnit.
    chosen_ = index;
    if (Node* slider = slider_) {
        // For a tab at 200 and a slider 80 wide, this gives 240: the left edges meet if the tab is
        // placed by its corner and the slider by its middle.
        const float x = units()[index]->position().x + slider->contentSize().width / 2;
        // An earlier slide that is still running would pull the slider elsewhere.
        slider->stopAllMotions();
        slider->run(pane::Sequence::create(
            {pane::show(), pane::Ease::create(pane::moveTo(seconds, {x, slider->position().y}),
                                              pane::ease::backOut)}));
    }
    // All tabs are colored anew, which also resets the one chosen before. Tabs that are no labels
    // show the color on their background, if they have one that can be tinted.
    for (unsigned i = 0; i < units().size(); ++i) {
        const pane::Rgb color = i == index ? kChosen : kOther;
        if (auto* text = dynamic_cast<CMenuTTFLabel*>(units()[i]))
            text->setBackgroundColor(color);
        else if (auto* ground = dynamic_cast<pane::Tinted*>(NodeUtil::getBgImg(units()[i])))
            ground->setColor(color);
    }
}

bool CTabControlButton::activateBtn(unsigned index, bool notify) {
    // Held until the end, because the callback may remove the tab from the bar.
    const pane::Own<pane::MenuItem> tab = dynamic_cast<pane::MenuItem*>(getUnit(index));
    if (!tab || refused(index)) return false;
    // Marked before the callback runs, so that it already finds the new choice.
    mark(index, kSlideSeconds);
    if (notify) tab->activate();
    return true;
}

void CTabControlButton::setActiveBtnByTag(int tag) {
    const unsigned index = indexOf(tag);
    // Neither the delegate nor the callback is involved here, and the slider takes 0.01 s instead
    // of 0.5 s.
    if (dynamic_cast<pane::MenuItem*>(getUnit(index))) mark(index, kJumpSeconds);
}

// Tabs with two states

void CTabBtnUnit::onAfterChildPrepared() {
    // Either picture may be missing from the layout; the methods below test for that.
    on_ = childByTag(1);
    off_ = childByTag(2);
}

void CTabBtnUnit::show(bool on) {
    if (on_) on_->setVisible(on);
    if (off_) off_->setVisible(!on);
}

void CTabBtnUnit::On(bool notify) {
    show(true);
    if (!notify) return;
    // The callback may remove this tab, whose sound is still read afterwards.
    const pane::Own<CTabBtnUnit> held = this;
    callback_(this);
    if (pane::App* app = pane::App::shared(); app && !clickSound_.IsEmpty())
        app->PlaySound(clickSound_, false);
}

void CTabBtnUnit::Off() {
    show(false);
}

void CTabBtnUnit::setString(const pyx_singlebyte::XString& text) {
    for (Node* picture : {on_, off_})
        if (auto* label = dynamic_cast<CTTFLabel*>(picture)) label->setText(text);
}

bool CTabControlButton1::activateBtn(unsigned index, bool notify) {
    if (!getUnit(index) || refused(index)) return false;
    auto* chosen = dynamic_cast<CTabBtnUnit*>(getUnit(index));
    // A unit of another class counts as activated, but the choice and the look of the bar stay as
    // they were.
    if (!chosen) return true;
    chosen_ = index;
    // The others go off before the chosen tab goes on, because On may run the callback, which
    // should find the bar in its new state.
    for (Node* unit : units())
        if (auto* tab = dynamic_cast<CTabBtnUnit*>(unit); tab && tab != chosen) tab->Off();
    chosen->On(notify);
    return true;
}

void CTabControlButton1::setActiveBtnByTag(int tag) {
    // Without this test, an unknown tag would store kNone as the choice.
    if (const unsigned index = indexOf(tag); index != kNone) setChoosedIndex(index);
}

} // namespace Hollowmere
