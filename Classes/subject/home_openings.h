#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

/** The level of the hall that opens the building, or 0. */
inline int HallLevelThatOpens(const QVHomeSubject& home, int building) {
    const QVHomeMainFuncUnit* hall = home.QueryMainFuncUnit(Home_Hall);
    const auto highest = unsigned(theAtt.HomeUpLevCoin.size());
    for (unsigned level = 1; hall && level <= highest; ++level)
        if (hall->GetChildFuncData(building, level)) return int(level);
    return 0;
}

} // namespace Hollowmere
