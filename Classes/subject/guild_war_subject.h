#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVGuildWarSubject : public QVSubject {
public:
    virtual bool get_Open() const { return false; }
};

} // namespace Hollowmere
