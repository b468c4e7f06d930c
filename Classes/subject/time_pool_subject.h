/*
 * Describes a pool of timers by kind as an abstract class; derived classes decide how timers are
 * stored.
 */
#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

enum TimePoolClassify : int32_t { TimePool_Daily = 0 };

class QVTimePoolSubject : public QVSubject {
public:
    virtual bool HasTimer(TimePoolClassify classify) const = 0;
    virtual void AddTimer(TimePoolClassify classify, int seconds, bool synch, bool loop) = 0;
};

} // namespace Hollowmere
