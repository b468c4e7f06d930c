#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVGlobalBossSubject : public QVSubject {
public:
    /** Gives the hero its colours back once it may fight again. */
    virtual void CheckCoolDown() = 0;
};

} // namespace Hollowmere
