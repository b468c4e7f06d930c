/*
 * Gives the rest of the game its notices and questions. Short notices go to the shared tip, while
 * questions build a box and pass through show, which sets its look and binds the answers. An
 * answer runs only while its asker still exists. The payment question adds a remembered price, up
 * to which it agrees without a box.
 */
#include "Classes/application/messages.h"

#include "Classes/UI/Dialog/messages/message_with_value_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/quiet_refusals.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/unit/hero_unit.h"
#include "engine/menu.h"
#include "engine/pressed_item.h"

#include <string>

namespace Hollowmere {

namespace {

constexpr unsigned kBothButtons = Message_Button1 | Message_Button2;

/** Calls an answer if it is bound and the owner still exists. */
void call(const Asker& owner, const PYX::Delegate<void()>& answer) {
    const std::shared_ptr<void> held = owner.hold();
    if (held && answer) answer();
}

bool show(MessageLayer* box, const Asker& owner, const PYX::Delegate<void()>& onYes,
          const AskDetails& details) {
    // Takes a failed creation too, so callers can pass the result of create unchecked.
    if (!box) return false;
    if (details.yes) box->setBtnText(Message_Button1, details.yes, details.seconds);
    if (details.no) box->setBtnText(Message_Button2, details.no);
    if (details.picture && *details.picture) box->showMatter(details.picture);
    if (details.discards) box->warn();
    if (details.isBadNews) box->worry();
    if (details.isSudden) box->ignoreKeyAtFirst();
    box->makeRoomForTap();
    // Noted now, since another button may be the pressed one when the box closes. The reference is
    // weak because the box can outlast the button.
    const pane::Weak<pane::MenuItem> button = pane::pressedItem();
    box->m_closeDelegate = [owner, onYes, onNo = details.onNo, button](unsigned result) {
        // Only the bit of the first button counts: 65 (1 + 64) is still a yes, while a result
        // without it, such as 2, runs onNo.
        pane::callFor(button, [&] { call(owner, result & Message_Button1 ? onYes : onNo); });
    };
    return true;
}

} // namespace

void inform(const char* text, unsigned seconds) {
    TipInfoLayer::create(text, seconds, false);
}

void answer(const char* text, unsigned seconds) {
    TipInfoLayer::answer(text, seconds, /* dropsWaiting */ true);
}

// The result is false even when nothing is shown, so a caller can refuse and fail in one return
// statement.
bool refuse(const char* text, unsigned seconds) {
    if (!QuietRefusals::isActive()) TipInfoLayer::answer(text, seconds);
    return false;
}

// Keeps the dialog weakly, so an open question doesn't prolong its life. Holding it retains it
// until the returned pointer is dropped, so an answer may close its own dialog while it runs.
Asker::Asker(pane::Object* dialog) {
    hold_ = [dialog = pane::Weak<pane::Object>(dialog)]() -> std::shared_ptr<void> {
        if (!dialog) return nullptr;
        dialog->retain();
        return {dialog.get(), [](pane::Object* held) { held->release(); }};
    };
}

Asker Asker::always() {
    static const auto application = std::make_shared<char>();
    return application;
}

bool ask(const Asker& owner, const char* text, const PYX::Delegate<void()>& onYes,
         const AskDetails& details) {
    return show(MessageLayer::create(text, kBothButtons, details.title), owner, onYes, details);
}

bool tell(const Asker& owner, const char* text, const PYX::Delegate<void()>& then,
          const AskDetails& details) {
    return show(MessageLayer::create(text, Message_Button1, details.title), owner, then, details);
}

bool tell(const char* text, const char* title) {
    return tell(Asker::always(), text, nullptr, {.title = title});
}

bool askToPay(const Asker& owner, const char* text, unsigned ingots, const AskNoMore& choice,
              const PYX::Delegate<void()>& onYes, const AskDetails& details) {
    // An open request may change the next price.
    if (!Purchase::MayBegin()) return false;
    const XString key = "Affirm/" + choice.key;
    GameConfig* config = GameConfig::shared();
    const bool canChoose = !choice.key.IsEmpty();
    // The stored price is a ceiling: after agreeing to 50, prices of 50 and 30 pass, but 60 asks
    // again. True then means that onYes has already been called.
    if (ingots == 0 || (canChoose && config->get_ProfileNumber(key) >= int64_t(ingots))) {
        call(owner, onYes);
        return true;
    }
    const char* title = details.title ? details.title : choice.name.c_str();
    auto* box = MessageWithValueLayer::create(text, ValueIcon_GoldIngots, ingots, title);
    if (!show(box, owner, onYes, details)) return false;
    if (!canChoose) box->hideSwitch();
    // Wraps the delegate that show has just bound, so it must come after show. Everything is
    // captured by value, because the caller's references are gone when the box closes.
    box->m_closeDelegate = [=, answer = box->m_closeDelegate](unsigned result) {
        if (canChoose && result & Message_Button1 && result & Message_DontAskAgain) {
            config->set_ProfileText(key, std::to_string(ingots).c_str());
            if (const auto hero = leadHero()) // nobody else has agreed
                config->set_ProfileText("Affirm/hero", hero->get_Name());
            // The name is stored under the part of the key before the first slash: a key "a/b"
            // gives "Affirm/a/Name", shared by all keys that begin with "a/".
            if (!choice.name.IsEmpty())
                config->set_ProfileText("Affirm/" + choice.key.SpanExcluding("/") + "/Name",
                                        choice.name);
        }
        // Comes last, so that a payment asked for within the answer already finds the new price.
        answer(result);
    };
    return true;
}

} // namespace Hollowmere
