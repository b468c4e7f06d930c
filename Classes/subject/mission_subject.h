#pragma once

#include "Classes/att/mission_attributes.h"
#include "Classes/subject/subject.h"

namespace Hollowmere {

/** A quest that the hero has accepted. */
class QVMission {
public:
    REF<MissionAttribute> Attribute;
    int32_t Progress = 0; // as the server counts it
};

class QVMissionSubject : public QVSubject {
public:
    virtual bool IsCompleted(uint32_t id) const = 0;
    /** The accepted quest, or empty. */
    virtual std::shared_ptr<QVMission> LookforMission(uint32_t id) const = 0;
    /** Those that are accepted, the most urgent first. */
    virtual const std::vector<std::shared_ptr<QVMission>>& get_Missions() const = 0;
    /** Whether the quest can be handed in. */
    virtual bool IsPayable(QVMission* mission) const = 0;
    /** Whether the hero could accept it now, or after `levels` more. */
    virtual bool _CheckAcceptMission(const MissionAttribute* record, unsigned levels) const = 0;
};

} // namespace Hollowmere
