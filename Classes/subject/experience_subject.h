#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** Experience that accumulates for some hours, until the hero collects it. */
class QVAccumulateExperience : public QVSubject {
public:
    enum Event { kGathered = 0, kExtraUsed = 1 };

    PYX::MultDelegate<void(QVAccumulateExperience*, int event)> ExperienceChanged;

    const char* get_SubjectName() const override { return "AccumulateExperience"; }
    int SerializeXml(XmlNode& node, int load) override;

    int get_MaxTime() const;          // seconds
    int64_t get_RemanentTime() const; // seconds until it is full; negative afterwards
    int get_MaxExperience() const;
    int get_CurrentExperience() const;
    /** Returns false when there is nothing to collect yet. */
    bool GatherExperience();

    // The number of extra collections. The client has no request for one.
    unsigned get_OverOdd() const { return extraUsed_; }
    unsigned get_RemanentOdd() const;
    bool IsOddEnable() const { return get_RemanentOdd() > 0; }
    bool OddTime() { return false; }

    void OnGathered(uint64_t start);
    void OnOddChanged(uint32_t used);

private:
    int64_t perMinute() const;
    int64_t mostMinutes() const;

    uint32_t extraUsed_ = 0;
    uint64_t start_ = 0; // seconds since 1970
};

} // namespace Hollowmere
