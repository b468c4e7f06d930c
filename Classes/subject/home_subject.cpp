// Shared by all topics of the home: its document, its events and the messages of the server.

#include "Classes/subject/home_subject.h"
#include "Classes/application/messages.h"

#include "Classes/rules/names.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

// Loads the home's state and applies the server's single-value messages to it, and supplies the
// payment and timer helpers that the topics share. Loading reads the state, then binds the life
// souls and the timer callback, at once or, while the hero is still loading, in a later
// FinishSerializeXml. Messages enter at OnSynchClientData, which handles some events itself and
// offers the rest to the topics' handlers.
int QVHomeSubject::SerializeXml(XmlNode& node, int load) {
    SerializeState(node, load);
    if (!load) return 1;
    updateBD();
    // While the hero is loading, this is done at the end, when its buddies exist.
    if (Owner && !Owner->get_Loading()) FinishSerializeXml();
    return 1;
}

void QVHomeSubject::FinishSerializeXml() {
    if (!Owner) return;
    bindLifeSouls();
    if (const auto& pool = timers())
        timerChanged_ = pool->TimerChanged.subscribe({this, &QVHomeSubject::OnTimerCallback});
}

bool QVHomeSubject::OnSynchClientData(HomeFuncEvent event, uint32_t value, uint32_t second,
                                      ValueChangedEvent how) {
    const bool isAmount =
        event == Home_EarthSoul || event == Home_LifeSoul || event == Home_LifeSoulChances;
    // The value arrives unsigned, so 4294967295 reads as -1 here and is refused before anything is
    // stored or announced.
    if (isAmount && int32_t(value) < 0) return false; // amounts can't be negative
    switch (event) {
    // These announce the change themselves.
    case Home_ForgeStones:
        // setAmount swaps in the new amount and announces the difference: 50 after 30 gives a
        // change of 20. Assigning the field beforehand would make the change 0.
        setAmount(Mine.ForgeStones, value, event, Home_Workshop);
        return true;
    case Home_LifeSoul:
        setAmount(LifeSouls.Amount, value, event);
        return true;
    case Home_LifeSoulChances:
        setAmount(LifeSouls.FreeChances, value, event);
        return true;
    case Home_Queues:
        Queues.Busy = int32_t(value);
        // The announced value is a timer, not the received number, which listeners find in
        // Queues.Busy.
        tellHome(event, TimePool_GoldenEgg, 0);
        return true;
    case Home_SkySoul:
    case Home_EarthSoul:
    case Home_EarthSoulLevel:
        // The result is returned directly, so the general announcement at the end is skipped; soul
        // events that reach the default branch do get it.
        return onSoulData(event, value, how);

    case Home_Mine:
        Mine.Bits = int32_t(value);
        Mine.Bombings = second;
        break;
    case Home_SecondQueue:
        Queues.SecondOpen = true;
        break;
    case Home_RaidsLeft:
        Kitchen.RaidsLeft = value;
        break;
    case Home_LifeSoulPull:
        break;
    default:
        // The first handler that accepts the event ends the search. If none does, nothing is
        // announced and the caller gets false.
        if (!onFarmData(event, value, second) && !onSoulData(event, value, how) &&
            !onLifeSoulData(event, value) && !onTrainingData(event, value))
            return false;
    }
    tellHome(event, int(value), int(second));
    return true;
}

bool QVHomeSubject::isHero(const XString& name) const {
    return Owner && IsSameName(name, Owner->get_Name());
}

/** A price in ingots replaces the price in paper money. */
bool QVHomeSubject::canPay(int64_t money, int64_t ingots) const {
    // With money 500 and ingots 20 only the 20 ingots are tested. Costs are passed as negative
    // changes.
    return Owner && (ingots ? Owner->TestChgCurrency(Money_Ingots, -ingots, false)
                            : Owner->TestChgCurrency(Money_Paper, -money, false));
}

bool QVHomeSubject::testPay(int64_t money, int64_t ingots) const {
    return canPay(money, ingots) || refuse(TR(ShortageOf(ingots ? Money_Ingots : Money_Paper)));
}

const std::shared_ptr<QVTimePoolSubject>& QVHomeSubject::timers() const {
    // The function returns a reference, so a home without an owner needs an empty pointer that
    // outlives the call.
    static const std::shared_ptr<QVTimePoolSubject> none;
    return Owner ? Owner->get_TimePool() : none;
}

int QVHomeSubject::secondsLeft(TimePoolClassify timer) const {
    return timers() ? std::max(timers()->GetTimerLastSecs(timer), 0) : 0;
}

int QVHomeSubject::minutesLeft(TimePoolClassify timer, uint32_t minutes) const {
    if (!timers()) return -1;
    const int passed = std::max(timers()->GetTimerPassedSecs(timer), 0);
    // For 30 minutes with 100 seconds passed this gives 1700. The product is formed in 64 bits
    // because a large number of minutes would overflow 32, and the clamp keeps -1 free for missing
    // timers.
    return int(std::clamp<int64_t>(int64_t(minutes) * 60 - passed, 0, INT32_MAX));
}

} // namespace Hollowmere
