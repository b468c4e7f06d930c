/*
 * Stores each timer as an absolute end time, so that the remaining and passed seconds follow from
 * the clock whenever someone asks. Messages of the server enter through OnServerSynch, which adds
 * or removes a timer, and listeners are told after the list has changed. Loading replaces the
 * whole list without telling them.
 */
#include "Classes/subject/timers_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/rules/timers_rules.h"
#include "Classes/unit/hero_unit.h"
#include "engine/clock.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** The timer's bit in the list of the main screen; 0 for timers that are not listed. */
int32_t shownBit(TimePoolClassify classify) {
    // Kinds 1 to 4 give the bits 1, 2, 4 and 8. The range check also keeps the shift from becoming
    // negative for kind 0.
    return classify >= 1 && classify <= 4 ? 1 << (classify - 1) : 0;
}

} // namespace

int QVTimePoolSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("bitClient", shown_);
    // Only the mask is written; the timers themselves are read but never saved.
    if (!load) return 1;
    timers_.clear();
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "t");) {
        int32_t classify = 0, duration = 0;
        uint64_t left = 0;
        XmlFields(*child, load)("e", classify);
        XmlFields(*child, load)("LastSecs", duration);
        XmlFields(*child, load)("time", left);
        // Limited before it is added to the clock, because the remaining time is later returned as
        // an int.
        left = std::min<uint64_t>(left, INT32_MAX);
        timers_.push_back(
            {TimePoolClassify(classify), pane::Clock::seconds() + int64_t(left), duration});
    }
    return 1;
}

const QVTimePoolSubject::Timer* QVTimePoolSubject::find(TimePoolClassify classify) const {
    const auto found = std::ranges::find(timers_, classify, &Timer::classify);
    return found == timers_.end() ? nullptr : &*found;
}

int QVTimePoolSubject::GetTimerLastSecs(TimePoolClassify classify) const {
    const Timer* timer = find(classify);
    return timer ? int(std::max<int64_t>(timer->end - pane::Clock::seconds(), INT32_MIN)) : 0;
}

int QVTimePoolSubject::GetTimerPassedSecs(TimePoolClassify classify) const {
    const Timer* timer = find(classify);
    if (!timer) return -1;
    const int left = GetTimerLastSecs(classify);
    // With a duration of 600 and 200 seconds left, 400 have passed. An expired timer, or one with
    // more left than its duration, reports the full duration.
    return left <= 0 || left > timer->duration ? timer->duration : timer->duration - left;
}

bool QVTimePoolSubject::IsTimerShow(TimePoolClassify classify) const {
    return shown_ & shownBit(classify);
}

void QVTimePoolSubject::AddTimer(TimePoolClassify classify, int seconds) {
    shown_ |= shownBit(classify);
    if (HasTimer(classify)) {
        // A running daily timer keeps its end time, and listeners are not called. Other kinds are
        // removed here and appended again below, which listeners see as a single change.
        if (classify == TimePool_Daily) return;
        timers_.erase(timers_.begin() + (find(classify) - timers_.data()));
    }
    timers_.push_back({classify, pane::Clock::seconds() + seconds, seconds});
    TimerChanged(classify, seconds, 0);
}

void QVTimePoolSubject::DelTimer(TimePoolClassify classify) {
    const Timer* timer = find(classify);
    if (!timer) return;
    // Copied first, because erasing the entry makes the pointer invalid.
    const int32_t duration = timer->duration;
    timers_.erase(timers_.begin() + (timer - timers_.data()));
    TimerChanged(classify, 0, duration);
}

void QVTimePoolSubject::OnServerSynch(TimePoolClassify classify, int seconds) {
    if (seconds != 0)
        AddTimer(classify, seconds);
    else
        DelTimer(classify);
}

bool QVTimePoolSubject::TestSpeedUp(TimePoolClassify classify) const {
    // These kinds can't be shortened at all, so they are turned down without a message to the
    // player.
    if (classify == TimePool_Daily || classify == TimePool_GoldenEgg ||
        classify == TimePool_NoSpeedUp)
        return false;
    const int left = GetTimerLastSecs(classify);
    if (left <= 0) return refuse(TR("你不需要加速"));
    return (Owner && Owner->TestChgCurrency(Money_Ingots, -QueueSpeedUpPrice(left), false)) ||
           refuse(TR(ShortageOf(Money_Ingots)));
}

bool QVTimePoolSubject::SpeedUp(TimePoolClassify classify) {
    if (!TestSpeedUp(classify)) return false;
    // Only sends the request; the timer keeps its end time until the server reports a new one.
    return Request::SpeedUpTimer(classify);
}

} // namespace Hollowmere
