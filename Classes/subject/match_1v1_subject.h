#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVMatch1V1Subject : public QVSubject {
public:
    /** What the hero says is shown in a colour of its own. */
    virtual bool get_MarksChat() const = 0;
};

} // namespace Hollowmere
