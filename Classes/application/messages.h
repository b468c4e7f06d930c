#pragma once

#include "framework/delegate.h"
#include "framework/xstring.h"

#include <functional>
#include <memory>

namespace pane {
class Object;
}

namespace Hollowmere {

/** Shows a text that disappears by itself. The text must be translated already. */
void inform(const char* text, unsigned seconds = 3);
/** The same for what a tap has done: it takes the place of older messages that wait, and ends with
 *  the page. */
void answer(const char* text, unsigned seconds = 3);
/** The same for a refusal, which older messages follow; returns false:
 *  `return refuse(TR("..."));` */
bool refuse(const char* text, unsigned seconds = 3);

/** The owner of a question. It is held weakly: if it is destroyed before the player answers, the
 *  answer is dropped. During the call it is retained. */
class Asker {
public:
    Asker(pane::Object* dialog);
    template <class Unit>
    Asker(const std::shared_ptr<Unit>& unit)
        : hold_([unit = std::weak_ptr<Unit>(unit)] { return unit.lock(); }) {}
    /** For questions of the program itself, which have no owner. */
    static Asker always();

    /** Empty after the owner has been destroyed. */
    std::shared_ptr<void> hold() const { return hold_(); }

private:
    std::function<std::shared_ptr<void>()> hold_;
};

/** Optional parts of a question. A missing part keeps the layout's default. */
struct AskDetails {
    const char* yes = nullptr; // texts of the buttons
    const char* no = nullptr;
    const char* title = nullptr;   // names the matter
    const char* picture = nullptr; // of the matter: the tile of an item or a head
    PYX::Delegate<void()> onNo{};
    bool discards = false;  // "yes" gives something up, so "no" is the button that invites
    bool isBadNews = false; // something has failed or is lost, so the speaker doesn't smile
    bool isSudden = false;  // the back key, pressed for something else, doesn't answer it at once
    float seconds = 0; // until "yes" presses itself; its text then has one %s for the time left
};

/** Asks a question with two buttons. False when no dialog can be shown.
 *
 *       ask(this, TR("放弃这个任务吗?"), [this] { abandon(); });
 *       ask(this, text, [this] { load(); }, {.yes = TR("立刻下载"), .no = TR("以后再说")});
 */
bool ask(const Asker& owner, const char* text, const PYX::Delegate<void()>& onYes,
         const AskDetails& details = {});

/** Shows a text with one button and calls `then` when the player has pressed it. */
bool tell(const Asker& owner, const char* text, const PYX::Delegate<void()>& then,
          const AskDetails& details = {});
/** The same without a callback. Without a title the box keeps the layout's own. */
bool tell(const char* text, const char* title = nullptr);

/** The player's choice not to be asked again about one kind of payment, up to the price that he has
 *  agreed to. */
struct AskNoMore {
    pyx_singlebyte::XString key;    // in the profile, below "Affirm/": "Cook/Value"; empty: none
    pyx_singlebyte::XString name{}; // stored beside the choice; the title if there is no other
};

/** Asks before ingots are spent. It doesn't check whether the player has them: callers do. If he
 *  has switched the question off for this price, it counts as yes; so does a price of 0 ingots,
 *  which offers for paper money have. */
bool askToPay(const Asker& owner, const char* text, unsigned ingots, const AskNoMore& choice,
              const PYX::Delegate<void()>& onYes, const AskDetails& details = {});

} // namespace Hollowmere
