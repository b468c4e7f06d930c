#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVBuddyRankSubject : public QVSubject {
public:
    /** Takes the daily salary, or tells the player that it was taken. */
    virtual void DoAward() = 0;
};

} // namespace Hollowmere
