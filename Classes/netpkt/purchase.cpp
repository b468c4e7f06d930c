#include "Classes/netpkt/purchase.h"

#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/unit/hero_unit.h"
#include "engine/clock.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <array>
#include <utility>

namespace Hollowmere {

namespace {

using Wealth = std::array<int, Money_Count>;

Wealth wealth() {
    Wealth amounts{};
    const auto hero = leadHero();
    for (size_t kind = 0; hero && kind < amounts.size(); ++kind)
        amounts[kind] = hero->get_Currency(MoneyClassify(kind));
    return amounts;
}

/** Tells what a request has cost whose answer was missed. Without a price, goods may have been
 *  exchanged. */
bool tellCost(const Wealth& before) {
    const Wealth now = wealth();
    for (size_t i = 1; i <= now.size(); ++i) {
        const size_t kind = i % now.size(); // paper money, of which there is most, comes last
        if (now[kind] >= before[kind]) continue;
        inform(PYX::FormatTranslated("断线前那笔已经付了，花了%d%s", before[kind] - now[kind],
                                     ValueName(ValueIconShow(kind))),
               5);
        return true;
    }
    if (now == before) inform(TR("刚才断线了，钱没少，看看办成了没有"), 5);
    return false;
}

} // namespace

bool Purchase::MayBegin() {
    return !waits_ || refuse(TR("操作请求中，请稍后..."));
}

bool Purchase::IsSlow() {
    constexpr int64_t kSoon = 500; // ms
    return (waits_ ? pane::Clock::milliseconds() : answered_) - begun_ > kSoon;
}

void Purchase::Begun() {
    begun_ = pane::Clock::milliseconds();
    heard_ = false;
    waits_ = WhenAllIsAnswered(
        [] {
            if (waits_ && !heard_) {
                PYX::Log("The server has not answered a request");
                inform(TR("没有听到回音，请再试一次"));
            }
            Answered();
        },
        [before = wealth()] { return tellCost(before); });
}

void Purchase::Answered() {
    if (std::exchange(waits_, false)) answered_ = pane::Clock::milliseconds();
}

} // namespace Hollowmere
