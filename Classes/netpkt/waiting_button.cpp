#include "Classes/netpkt/waiting_button.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/pressed_item.h"
#include "framework/translation.h"

#include <algorithm>
#include <memory>

namespace Hollowmere {

namespace {

// Most answers come sooner, and the button then stays as it is.
constexpr float kPatience = 0.2f;
constexpr float kStep = 2 * kPatience; // between two looks at what the player sees
enum Tag { kSpinner = 9002, kPaling };

/** The part of the screen that the player sees. */
pane::Rect view() {
    const pane::Loop& loop = pane::Loop::shared();
    return {loop.visibleOrigin(), loop.visibleSize()};
}

/** A hidden spinner in the middle of an area of the node, above its other parts. */
pane::Node* addSpinner(pane::Node& node, const pane::Rect& area) {
    constexpr float kLargest = 56;
    pane::Node* spinner = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("spinner", &node);
    if (!spinner) return nullptr;
    spinner->setScale(std::min({area.size.width, area.size.height, kLargest}) /
                      spinner->contentSize().height);
    spinner->setPosition(area.origin + pane::Vec2{area.size.width / 2, area.size.height / 2});
    spinner->setTag(kSpinner);
    spinner->setVisible(false);
    return spinner;
}

/** The buttons of the main screen are hidden or slide away when a dialog opens. */
bool isInView(const pane::Node* button) {
    const pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (!screen || !isShownIn(*screen, button)) return false;
    const pane::Size size = button->contentSize();
    const pane::Vec2 middle = screen->toLocal(button->toWorld({size.width / 2, size.height / 2}));
    return view().contains(middle);
}

/** Whether a dialog has opened over this button of the main screen, and waits for its contents. */
bool awaitsContents(const pane::Node* button) {
    const CMainGameLayer* display = mainScreen();
    return display && !isInView(button) && display->hasDialogAbove(button);
}

/** The look of a button from its request until the answer, or until the connection ends. For an
 *  empty dialog, the spinner is in the middle of the screen. */
class Wait {
public:
    Wait(pane::MenuItem* button, pane::Tinted& tinted)
        : button_(button), spinner_(addSpinner(*button, {{}, button->contentSize()})),
          opacity_(tinted.opacity()) {
        constexpr float kSeconds = 0.1f;
        button
            ->run(pane::Sequence::create(
                {pane::delay(kPatience), pane::fadeTo(kSeconds, opacity_ / 2)}))
            ->setTag(kPaling);
        pane::Screen* screen = pane::Loop::shared().runningScreen();
        if (screen) overDialog_ = addSpinner(*screen, view());
        if (!overDialog_) return;
        constexpr int kAboveDialogs = 900000000;
        screen->reorderChild(overDialog_, kAboveDialogs);
        overDialog_->run(pane::Forever::create(pane::Sequence::create(
            {pane::delay(kStep), InvokeAction::create([this] { spin(); })})));
    }
    ~Wait() {
        if (isTold_) TipInfoLayer::withdraw(waitText());
        if (spinner_) spinner_->removeFromParent();
        if (overDialog_) overDialog_->removeFromParent();
        if (!button_) return;
        button_->stopMotionByTag(kPaling);
        dynamic_cast<pane::Tinted*>(button_.get())->setOpacity(opacity_);
    }
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;

private:
    void spin() {
        constexpr float kLong = 1; // seconds
        if (spinner_) spinner_->setVisible(isInView(button_.get()));
        if (overDialog_) overDialog_->setVisible(awaitsContents(button_.get()));
        waited_ += kStep;
        if (waited_ > kLong && !TipInfoLayer::isOpen()) tell();
    }

    static const char* waitText() { return TR("操作请求中，请稍后..."); }

    /** Some buttons disappear with their window. Outside of the world, others tell what goes on.
     *  The back key closes the notice together with a window, so it may be told again. */
    void tell() {
        constexpr unsigned kLongest = 60; // seconds; the answer ends it
        if (!mainScreen() || isInView(button_.get()) || awaitsContents(button_.get())) return;
        isTold_ = true;
        inform(waitText(), kLongest);
    }

    pane::Weak<pane::MenuItem> button_;
    pane::Weak<pane::Node> spinner_, overDialog_;
    uint8_t opacity_;
    float waited_ = 0; // seconds
    bool isTold_ = false;
};

} // namespace

void showThatButtonWaits() {
    pane::MenuItem* button = pane::pressedItem();
    auto* tinted = dynamic_cast<pane::Tinted*>(button);
    if (!tinted || button->childByTag(kSpinner)) return;
    WhenAllIsAnswered([wait = std::make_shared<Wait>(button, *tinted)] {});
}

} // namespace Hollowmere
