#include "Classes/rules/arena_rules.h"

#include "Classes/att/attribute_content.h"
#include "framework/local_time.h"

namespace Hollowmere {

namespace {
constexpr int64_t kDay = 24 * 60 * 60;
} // namespace

const AthleticsAwardAttribute* FindArenaAward(int64_t rank) {
    for (const auto& award : theAtt.List<AthleticsAwardAttribute>().Records())
        if (award->Start <= rank && rank <= award->End) return award.get();
    return nullptr;
}

uint64_t ArenaWallTime(int64_t time) {
    const int64_t day = PYX::LocalDay(time);
    return uint64_t(day * kDay + time - PYX::LocalTime(day));
}

int64_t ArenaRewardTime(uint64_t wallTime) {
    const auto day = int64_t(wallTime / kDay), second = int64_t(wallTime % kDay);
    return PYX::LocalTime(day, int(second / 60)) + second % 60;
}

} // namespace Hollowmere
