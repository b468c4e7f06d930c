/*
 * Computes the experience gathered while idle. Nothing is counted up: each query derives the
 * amount from start_, the server's time, the rate of the hero's level and the hours his VIP
 * capability allows. Collecting only sends a request; when OnGathered receives the new start, the
 * amount begins to grow afresh from there.
 */
#include "Classes/subject/experience_subject.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/server_time.h"
#include "Classes/rules/idle_experience.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

int QVAccumulateExperience::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("OC", extraUsed_);
    fields("GT", start_);
    return 1;
}

int64_t QVAccumulateExperience::perMinute() const {
    const HeroLevelTable* level =
        Owner ? RowOrLast(theAtt.HeroLevels, Owner->get_Level()) : nullptr;
    return level ? level->IdleExp : 0;
}

int64_t QVAccumulateExperience::mostMinutes() const {
    const VipCapability* vip = VipOf(Owner);
    // 8 hours give 480 minutes here and 28800 seconds in get_MaxTime.
    return vip ? vip->IdleExpHours * 60 : 0;
}

int QVAccumulateExperience::get_MaxTime() const {
    return int(mostMinutes() * 60);
}

int64_t QVAccumulateExperience::get_RemanentTime() const {
    // The unsigned difference may wrap, and the cast back makes it negative: start 1000, maximum
    // 3600 and time 5000 give -400.
    return Owner ? int64_t(start_ + uint64_t(get_MaxTime()) - uint64_t(ServerTime())) : 0;
}

int QVAccumulateExperience::get_MaxExperience() const {
    // Multiplied in 64 bits and narrowed only afterwards.
    return int(perMinute() * mostMinutes());
}

int QVAccumulateExperience::get_CurrentExperience() const {
    return IdleExperience(int64_t(start_), ServerTime(), perMinute(), mostMinutes());
}

static void tellGathered(int experience) {
    inform(PYX::FormatTranslated("你获得 %d 点经验", experience), 5);
}

bool QVAccumulateExperience::GatherExperience() {
    const int gain = get_CurrentExperience();
    if (gain < 1 || !Request::GatherExperience()) return false;
    TellIfMissed([gain] {
        const auto now = heroSubject<QVAccumulateExperience>();
        // Waiting alone doesn't lower the amount, so less than `gain` shows that the start has
        // moved. The subject is looked up again instead of capturing `this`, which might be gone
        // by then.
        if (!now || now->get_CurrentExperience() >= gain) return false;
        tellGathered(gain);
        return true;
    });
    return true;
}

unsigned QVAccumulateExperience::get_RemanentOdd() const {
    const VipCapability* vip = VipOf(Owner);
    // Signed arithmetic keeps the result at 0 when more were used than allowed: 2 allowed and 3
    // used give -1, not a huge unsigned number.
    return vip ? unsigned(std::max<int64_t>(int64_t(vip->ExtraGatherings) - extraUsed_, 0)) : 0;
}

/** The new start is the time at which the server has collected. */
void QVAccumulateExperience::OnGathered(uint64_t start) {
    // Must run before start_ is overwritten, because the amount covers the time from the old start
    // to the new one.
    const int gathered =
        IdleExperience(int64_t(start_), int64_t(start), perMinute(), mostMinutes());
    if (gathered > 0) tellGathered(gathered);
    start_ = start;
    ExperienceChanged(this, kGathered);
}

void QVAccumulateExperience::OnOddChanged(uint32_t used) {
    extraUsed_ = used;
    ExperienceChanged(this, kExtraUsed);
}

} // namespace Hollowmere
