#pragma once

#include "Classes/subject/subject.h"

#include <algorithm>

namespace Hollowmere {

/** The hero's progress in the dungeons: for each map the battles won there.
 *
 * An entry is a battle's number, which is the BID of who was beaten, in its high half and in its
 * low half how often the battle was fought. Lists are sorted, and searched by the number alone. */
class QVBattleSchedule : public QVMajorSubject {
public:
    /** Null for a map without progress. */
    virtual const std::vector<uint32_t>* QueryScheduleScene(const XString& scene) const = 0;
    /** The battle's entry, or null. */
    virtual const uint32_t* FindSweepable(const XString& scene, unsigned battle) const = 0;

    static const uint32_t* FindBattle(const std::vector<uint32_t>& entries, unsigned battle) {
        const auto found =
            std::partition_point(entries.begin(), entries.end(),
                                 [battle](uint32_t entry) { return entry >> 16 < battle; });
        return found != entries.end() && *found >> 16 == battle ? &*found : nullptr;
    }
    static unsigned TimesFought(uint32_t entry) { return entry & 0xFFFF; }
};

} // namespace Hollowmere
