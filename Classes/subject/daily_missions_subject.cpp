/*
 * Keeps the server's mission counters and the set of awards already taken, and derives from them
 * which awards are waiting. Each Flush method stores its packet, then calls MissionDailyChanged,
 * and then lets SetAni update the mark on the main screen.
 */
#include "Classes/subject/daily_missions_subject.h"

#include "Classes/application/screen_marks.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/daily_missions_rules.h"
#include "Classes/rules/features.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

void QVMissionDailySubject::SetAni() {
    // Activities count from the first level on, before the player can see them.
    const bool isOpen = Owner && Owner->IsFuncOpened(functionOf(Feature::DailyMissions));
    // Also called with false, which puts the mark out once the last waiting award was taken.
    ShowEventState(Mark_DailyMissions, isOpen && HasAward());
}

bool QVMissionDailySubject::CanAward(int mission) const {
    const auto* record = theAtt.Find<MissionDailyAttribute>(uint32_t(mission));
    return record && IsDone(*record, Counters);
}

bool QVMissionDailySubject::QueryAward(int mission) {
    // Sends nothing for an unknown or unfinished mission. Taken changes only when FlushAward
    // receives the answer.
    return CanAward(mission) && Request::DailyMissionAward(mission);
}

void QVMissionDailySubject::QueryFlushAll() {
    Request::DailyMissions();
}

bool QVMissionDailySubject::HasAward() const {
    return std::ranges::any_of(
        theAtt.List<MissionDailyAttribute>().Records(), [this](const auto& mission) {
            return !Taken.contains(int32_t(mission->ID)) && IsDone(*mission, Counters);
        });
}

int QVMissionDailySubject::GetAwardNum(int mission) const {
    const auto* record = theAtt.Find<MissionDailyAttribute>(uint32_t(mission));
    return Owner && record ? DailyAward(*record, Owner->get_Level()) : 0;
}

void QVMissionDailySubject::FlushAll(const NetPacket_MissionDaily_FlushAll& packet) {
    // Copies no more than the array holds. A shorter packet leaves the rest as it was: 20 values
    // replace the counters 0 to 19 and keep 20 to 27.
    std::copy_n(packet.counters.begin(), std::min(packet.counters.size(), kCounters),
                Counters.begin());
    MissionDailyChanged(this, kCountersChanged);
    SetAni();
}

void QVMissionDailySubject::FlushSingle(const NetPacket_IntInt& packet) {
    // The index comes from the packet. Anything outside 0 to 27 is dropped without an event, as it
    // would write outside the array.
    if (packet.first < 0 || size_t(packet.first) >= kCounters) return;
    Counters[size_t(packet.first)] = packet.second;
    MissionDailyChanged(this, kCountersChanged);
    SetAni();
}

void QVMissionDailySubject::FlushAward(const NetPacket_MissionDaily_Award& packet) {
    // Replaces the whole set, so an award that is missing from the packet counts as not taken
    // again.
    Taken = packet.taken;
    MissionDailyChanged(this, kTakenChanged);
    SetAni();
}

} // namespace Hollowmere
