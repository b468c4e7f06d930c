#include "Classes/netpkt/purchase.h"

#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/pressed_item.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

namespace {

constexpr int kPaling = 9002; // tag of the action that fades the button

pane::Weak<pane::MenuItem> button;
uint8_t buttonsOpacity = 0;

pane::Tinted* tinted() {
    return dynamic_cast<pane::Tinted*>(button.get());
}

/** The delay keeps the button unchanged when the server answers quickly. */
void paleButton() {
    constexpr float kPatience = 0.2f, kSeconds = 0.1f;
    button = pane::pressedItem();
    if (!tinted()) return;
    buttonsOpacity = tinted()->opacity();
    button
        ->run(pane::Sequence::create(
            {pane::delay(kPatience), pane::fadeTo(kSeconds, buttonsOpacity / 2)}))
        ->setTag(kPaling);
}

void restoreButton() {
    if (tinted()) {
        button->stopMotionByTag(kPaling);
        tinted()->setOpacity(buttonsOpacity);
    }
    button = nullptr;
}

} // namespace

bool Purchase::MayBegin() {
    return !waits_ || refuse(TR("操作请求中，请稍后..."));
}

void Purchase::Begun() {
    waits_ = WhenAllIsAnswered(&Purchase::Answered);
    if (waits_) paleButton();
}

void Purchase::Answered() {
    if (std::exchange(waits_, false)) restoreButton();
}

} // namespace Hollowmere
