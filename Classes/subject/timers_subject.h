#pragma once

#include "Classes/rules/timers_kinds.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The hero's timers: one of each kind, with its end time.
 *
 *  Nothing counts down here: the remaining time is computed on request, and an expired timer stays
 *  until the server removes it. */
class QVTimePoolSubject : public QVSubject {
public:
    /** `seconds` is 0 for a removed timer; only then `lasted` is its duration. */
    PYX::MultDelegate<void(TimePoolClassify, int seconds, int lasted)> TimerChanged;

    const char* get_SubjectName() const override { return "TimePool"; }
    int SerializeXml(XmlNode& node, int load) override;

    bool HasTimer(TimePoolClassify classify) const { return find(classify); }
    /** Returns 0 without such a timer, and a negative number after its end. */
    int GetTimerLastSecs(TimePoolClassify classify) const;
    /** Returns -1 without such a timer. */
    int GetTimerPassedSecs(TimePoolClassify classify) const;
    /** Whether the main screen lists the timer. */
    bool IsTimerShow(TimePoolClassify classify) const;

    /** Replaces a timer of the same kind, except the daily timer, which is kept. */
    void AddTimer(TimePoolClassify classify, int seconds);
    void DelTimer(TimePoolClassify classify);
    void OnServerSynch(TimePoolClassify classify, int seconds);

    /** Whether the timer can be ended for ingots: one for each minute begun. */
    bool TestSpeedUp(TimePoolClassify classify) const;
    bool SpeedUp(TimePoolClassify classify);

private:
    struct Timer {
        TimePoolClassify classify;
        int64_t end; // seconds since 1970
        int32_t duration;
    };

    const Timer* find(TimePoolClassify classify) const;

    std::vector<Timer> timers_;
    int32_t shown_ = 0; // bit n: timer n + 1
};

} // namespace Hollowmere
