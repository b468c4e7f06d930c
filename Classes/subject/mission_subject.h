#pragma once

#include "Classes/att/mission_attributes.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

enum MissionEvent : int32_t {
    Mission_Accepted = 0,
    Mission_Removed = 1,
    Mission_Completed = 2,
    Mission_Progressed = 3,
    Mission_LevelChanged = 4, // others can be accepted now
};

/** A quest that the hero has accepted. */
class QVMission {
public:
    REF<MissionAttribute> Attribute;
    int32_t Progress = 0; // as the server counts it
};

class QVMissionSubject : public QVSubject {
public:
    static constexpr size_t kMostMissions = 10; // at a time

    PYX::MultDelegate<void(QVMissionSubject*, MissionEvent, unsigned mission, int value)>
        MissionChanged;

    virtual bool IsCompleted(uint32_t id) const = 0;
    /** The accepted quest, or empty. */
    virtual std::shared_ptr<QVMission> LookforMission(uint32_t id) const = 0;
    /** Those that are accepted, the most urgent first. */
    virtual const std::vector<std::shared_ptr<QVMission>>& get_Missions() const = 0;
    /** Whether the quest can be handed in. */
    virtual bool IsPayable(QVMission* mission) const = 0;
    /** Whether the hero could accept it now, or after `levels` more. */
    virtual bool _CheckAcceptMission(const MissionAttribute* record, unsigned levels) const = 0;
    /** Whether the hero has room for what the quest gives. */
    virtual bool _CheckAdward(QVMission* mission) const { return false; }
    // Both change what is known here before the server has answered the request for it.
    virtual std::shared_ptr<QVMission> AcceptMission(uint32_t id) { return {}; }
    virtual std::shared_ptr<QVMission> CompleteMission(uint32_t id, bool force) { return {}; }
};

} // namespace Hollowmere
