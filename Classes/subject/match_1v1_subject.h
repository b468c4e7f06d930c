#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVMatch1V1Subject : public QVSubject {
public:
    virtual bool get_Open() const { return false; }
    /** What the hero says is shown in a colour of its own. */
    virtual bool get_MarksChat() const = 0;
};

} // namespace Hollowmere
