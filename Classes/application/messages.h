#pragma once

#include "framework/delegate.h"
#include "framework/xstring.h"

#include <functional>
#include <memory>

namespace pane {
class Object;
}

namespace Hollowmere {

/** Tells the player something, which goes by itself. The text is translated already. */
void inform(const char* text, unsigned seconds = 3);
/** The same for what can't be done: `return refuse(TR("..."));` */
bool refuse(const char* text, unsigned seconds = 3);

/** Who asks a question. It is held weakly: an owner that has gone before the player answers hears
 *  nothing, and one that is called lives until the call returns. */
class Asker {
public:
    Asker(pane::Object* dialog);
    template <class Unit>
    Asker(const std::shared_ptr<Unit>& unit)
        : hold_([unit = std::weak_ptr<Unit>(unit)] { return unit.lock(); }) {}
    /** For questions of the program itself, which nothing outlives. */
    static Asker always();

    /** Empty once it has gone. */
    std::shared_ptr<void> hold() const { return hold_(); }

private:
    std::function<std::shared_ptr<void>()> hold_;
};

/** What a question may have beside its text. What is left out is the layout's own, or nothing. */
struct AskDetails {
    const char* yes = nullptr; // on the buttons
    const char* no = nullptr;
    const char* title = nullptr;
    PYX::Delegate<void()> onNo{};
    float seconds = 0; // until "yes" presses itself; its text then has one %s for the time left
};

/** Asks a question with two buttons. False when there is no way to ask.
 *
 *     ask(this, TR("放弃这个任务吗?"), [this] { abandon(); });
 *     ask(this, text, [this] { load(); }, {.yes = TR("立刻下载"), .no = TR("以后再说")});
 */
bool ask(const Asker& owner, const char* text, const PYX::Delegate<void()>& onYes,
         const AskDetails& details = {});

/** Tells something with one button, and goes on when the player has read it. */
bool tell(const Asker& owner, const char* text, const PYX::Delegate<void()>& then,
          const AskDetails& details = {});
/** The same where nothing follows. Without a title the box has the layout's own. */
bool tell(const char* text, const char* title = nullptr);

/** The player's choice not to be asked again about one kind of payment. */
struct AskNoMore {
    pyx_singlebyte::XString key;    // in the profile, below "Affirm/": "Cook/Value"; empty: none
    pyx_singlebyte::XString name{}; // what the player calls it, stored beside the choice
};

/** Asks before ingots are spent. A player who wants no more questions of this kind has said yes. */
bool askToPay(const Asker& owner, const char* text, unsigned ingots, const AskNoMore& choice,
              const PYX::Delegate<void()>& onYes, const AskDetails& details = {});

} // namespace Hollowmere
