#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVMission;

class QVMissionSubject : public QVSubject {
public:
    virtual bool IsCompleted(uint32_t id) const = 0;
    /** The accepted quest, or empty. */
    virtual std::shared_ptr<QVMission> LookforMission(uint32_t id) const = 0;
};

} // namespace Hollowmere
