#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>
#include <unordered_set>

namespace Hollowmere {

/** The hero's daily missions and the awards that were taken for them. */
class QVMissionDailySubject : public QVSubject {
public:
    static constexpr size_t kCounters = 28;
    enum Event { kCountersChanged = 0, kTakenChanged = 1 };

    PYX::MultDelegate<void(QVMissionDailySubject*, int event)> MissionDailyChanged;

    const char* get_SubjectName() const override { return "MissionDaily"; }
    int SerializeXml(XmlNode&, int) override { return 1; }
    /** Highlights the button while an award is waiting. */
    void SetAni() override;

    /** Whether the award was earned, even if it has already been taken. */
    bool CanAward(int mission) const;
    bool QueryAward(int mission);
    void QueryFlushAll();
    /** Whether any award is waiting. */
    bool HasAward() const;
    /** The amount of the award at the hero's level. */
    int GetAwardNum(int mission) const;

    void FlushAll(const NetPacket_MissionDaily_FlushAll& packet);
    void FlushSingle(const NetPacket_IntInt& packet);
    void FlushAward(const NetPacket_MissionDaily_Award& packet);

    std::array<int32_t, kCounters> Counters{};
    std::unordered_set<int32_t> Taken;
};

} // namespace Hollowmere
