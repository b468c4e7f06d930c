#pragma once

#include "Classes/rules/timers_kinds.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** What takes time: one timer of each kind, with the time when it ends.
 *
 * Nothing counts down here. What is left is worked out when somebody asks, and a timer that has run
 * out stays until the server takes it away. */
class QVTimePoolSubject : public QVSubject {
public:
    /** The seconds are 0 for a timer that is gone; only then the last number tells how long it was.
     */
    PYX::MultDelegate<void(TimePoolClassify, int seconds, int lasted)> TimerChanged;

    const char* get_SubjectName() const override { return "TimePool"; }
    int SerializeXml(XmlNode& node, int load) override;

    bool HasTimer(TimePoolClassify classify) const { return find(classify); }
    /** 0 without such a timer, and negative when its end has passed. */
    int GetTimerLastSecs(TimePoolClassify classify) const;
    /** -1 without such a timer. */
    int GetTimerPassedSecs(TimePoolClassify classify) const;
    /** Whether the list of timers on the main screen has it. */
    bool IsTimerShow(TimePoolClassify classify) const;

    /** Takes the place of the old one; but the daily timer stays as it is. */
    void AddTimer(TimePoolClassify classify, int seconds);
    void DelTimer(TimePoolClassify classify);
    void OnServerSynch(TimePoolClassify classify, int seconds);

    /** Ending it now costs an ingot for each minute that was begun. */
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
