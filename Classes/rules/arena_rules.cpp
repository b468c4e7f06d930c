/*
 * Finds the award for an arena rank by searching the table of rank ranges.
 */
#include "Classes/rules/arena_rules.h"

#include "Classes/att/attribute_content.h"

namespace Hollowmere {

const AthleticsAwardAttribute* FindArenaAward(int64_t rank) {
    // Both ends belong to a range, and the first match in table order wins.
    for (const auto& award : theAtt.List<AthleticsAwardAttribute>().Records())
        if (award->Start <= rank && rank <= award->End) return award.get();
    return nullptr;
}

} // namespace Hollowmere
