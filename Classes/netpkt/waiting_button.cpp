#include "Classes/netpkt/waiting_button.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/netpkt/keep_alive.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/pressed_item.h"

#include <algorithm>
#include <memory>

namespace Hollowmere {

namespace {

// Most answers come sooner, and the button then stays as it is.
constexpr float kPatience = 0.2f;
enum Tag { kSpinner = 9002, kPaling };

/** In the middle of the button, above its text. */
pane::Node* addSpinner(pane::MenuItem& button) {
    constexpr float kLargest = 56;
    pane::Node* spinner = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("spinner", &button);
    if (!spinner) return nullptr;
    const pane::Size size = button.contentSize();
    spinner->setScale(std::min({size.width, size.height, kLargest}) /
                      spinner->contentSize().height);
    spinner->setPosition({size.width / 2, size.height / 2});
    spinner->run(pane::Sequence::create({pane::hide(), pane::delay(2 * kPatience), pane::show()}));
    spinner->setTag(kSpinner);
    return spinner;
}

/** The look of a button from its request until the answer, or until the connection ends. */
class Wait {
public:
    Wait(pane::MenuItem* button, pane::Tinted& tinted)
        : button_(button), spinner_(addSpinner(*button)), opacity_(tinted.opacity()) {
        constexpr float kSeconds = 0.1f;
        button
            ->run(pane::Sequence::create(
                {pane::delay(kPatience), pane::fadeTo(kSeconds, opacity_ / 2)}))
            ->setTag(kPaling);
    }
    ~Wait() {
        if (spinner_) spinner_->removeFromParent();
        if (!button_) return;
        button_->stopMotionByTag(kPaling);
        dynamic_cast<pane::Tinted*>(button_.get())->setOpacity(opacity_);
    }
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;

private:
    pane::Weak<pane::MenuItem> button_;
    pane::Weak<pane::Node> spinner_;
    uint8_t opacity_;
};

} // namespace

void showThatButtonWaits() {
    pane::MenuItem* button = pane::pressedItem();
    auto* tinted = dynamic_cast<pane::Tinted*>(button);
    if (!tinted || button->childByTag(kSpinner)) return;
    WhenAllIsAnswered([wait = std::make_shared<Wait>(button, *tinted)] {});
}

} // namespace Hollowmere
