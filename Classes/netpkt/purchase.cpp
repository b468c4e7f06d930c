/*
 * Keeps track of the one paying request that may be open. Begun marks it as waiting and gives
 * WhenAllIsAnswered two callbacks: one ends the waiting through Answered, the other compares the
 * hero's belongings with a copy taken in Begun, to tell what a request cost whose answer was
 * missed.
 */
#include "Classes/netpkt/purchase.h"

#include "Classes/UI/Dialog/main_screen/belongings.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/unit/hero_unit.h"
#include "engine/clock.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

namespace {

bool tellCost(const Belongings& before, const Belongings& now, ValueIconShow kind) {
    const int cost = before.amount(kind) - now.amount(kind);
    if (cost > 0)
        inform(PYX::FormatTranslated("断线前那笔已经付了，花了%d%s", cost, ValueName(kind)), 5);
    return cost > 0;
}

/** Tells what a request has cost whose answer was missed. Without a price, goods may have been
 *  exchanged. */
bool tellCost(const Belongings& before) {
    const auto hero = leadHero();
    if (!hero) return false;
    const Belongings now(*hero);
    // The first kind that has dropped ends the search, so one price at most is told.
    for (int kind = Money_Ingots; kind < Money_Count; ++kind)
        if (tellCost(before, now, ValueIconShow(kind))) return true;
    // Paper money, of which there is most, comes last.
    if (tellCost(before, now, ValueIcon_Contribution) ||
        tellCost(before, now, ValueIcon_PaperMoney))
        return true;
    if (now.gainsSince(before).empty()) inform(TR("刚才断线了，钱没少，看看办成了没有"), 5);
    return false;
}

} // namespace

bool Purchase::MayBegin() {
    return !waits_ || refuse(TR("操作请求中，请稍后..."));
}

bool Purchase::IsSlow() {
    constexpr int64_t kSoon = 500; // ms
    // An open request is measured up to now, a closed one up to its answer. Begun at 1000 and
    // answered at 1600 makes 600 ms, which stays slow until the next request begins.
    return (waits_ ? pane::Clock::milliseconds() : answered_) - begun_ > kSoon;
}

void Purchase::Begun() {
    begun_ = pane::Clock::milliseconds();
    heard_ = false;
    const auto hero = leadHero();
    waits_ = WhenAllIsAnswered(
        [] {
            if (waits_ && !heard_) {
                PYX::Log("The server has not answered a request");
                inform(TR("没有听到回音，请再试一次"));
            }
            Answered();
        },
        hero ? MissedAnswers::Report([before = Belongings(*hero)] { return tellCost(before); })
             : nullptr);
}

void Purchase::Answered() {
    // Only the call that ends the waiting sets the time; a repeated one would lengthen what IsSlow
    // measures.
    if (std::exchange(waits_, false)) answered_ = pane::Clock::milliseconds();
}

} // namespace Hollowmere
