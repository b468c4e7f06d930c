#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVGlobalBossSubject : public QVSubject {
public:
    /** 0 preparing, 1 running, 2 over, 3 every boss killed. */
    virtual int get_State() const { return 2; }
    /** Gives the hero its colours back once it may fight again. */
    virtual void CheckCoolDown() = 0;
    /** Greys the hero on the map of the bosses, until it may fight again. */
    virtual void CheckGray(const XString& scene) = 0;
};

} // namespace Hollowmere
