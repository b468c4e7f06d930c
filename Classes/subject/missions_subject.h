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
    /** Without progress. Empty for a quest that does not exist. */
    static std::shared_ptr<QVMission> make(uint32_t id);
    void FillSorttag(const QVMissionSubject& subject);

    REF<MissionAttribute> Attribute;
    int32_t Progress = 0; // as the server counts it
    uint32_t Sorttag = 0; // the lower, the more urgent
};

/** The quests that the hero has accepted, and which ones it has completed.
 *
 * The server counts the progress. It answers each request; what is known here changes already when
 * the player accepts a quest or hands it in, and the answer then finds nothing left to do. */
class QVMissionSubject : public QVSubject {
public:
    static constexpr size_t kMostMissions = 10; // at a time
    static constexpr uint32_t kLastMission = 1'048'576;

    PYX::MultDelegate<void(QVMissionSubject*, MissionEvent, unsigned mission, int value)>
        MissionChanged;

    const char* get_SubjectName() const override { return "Mission"; }
    int SerializeXml(XmlNode& node, int load) override;
    void OnOwnerLevelChanged(int) override { MissionChanged(this, Mission_LevelChanged, 0, 0); }
    /** The button of the buddies calls for attention when one can be hired now. */
    void SetAni() override;

    virtual bool IsCompleted(uint32_t id) const;
    /** The accepted quest, or empty. */
    virtual std::shared_ptr<QVMission> LookforMission(uint32_t id) const;
    /** Those that are accepted, the most urgent first. */
    virtual const std::vector<std::shared_ptr<QVMission>>& get_Missions() const { return log_; }
    /** Whether the quest can be handed in. */
    virtual bool IsPayable(QVMission* mission) const;
    /** Whether the hero could accept it now, or after `levels` more. */
    virtual bool _CheckAcceptMission(const MissionAttribute* record, unsigned levels) const;
    /** Whether the hero has room for what the quest gives, once what it asks for is handed over. */
    virtual bool _CheckAdward(QVMission* mission) const;
    /** Those that can be accepted, the lowest level first. A preview also has the next quest of the
     *  main line, if it is only some levels away. */
    std::vector<const MissionAttribute*> LookforAcceptableMission(bool preview) const;

    // Each answers the quest, or empty when nothing changed.
    virtual std::shared_ptr<QVMission> AcceptMission(uint32_t id);
    /** `force`: the server says so, whatever is known here. */
    virtual std::shared_ptr<QVMission> CompleteMission(uint32_t id, bool force);
    /** Asks the server to forget it, or tells the player that the server has. */
    std::shared_ptr<QVMission> DeleteMission(uint32_t id, bool request);
    void ChangeRecode(QVMission& mission, int progress);
    /** The server did not take a quest that was completed here. */
    std::shared_ptr<QVMission> TakeBack(uint32_t id);

private:
    int missingSlots(const MissionAttribute& record) const;
    std::shared_ptr<QVMission> take(uint32_t id);
    void sort();

    std::vector<uint32_t> completed_; // bit n of word m: quest 32 * m + n
    std::vector<std::shared_ptr<QVMission>> log_;
};

} // namespace Hollowmere
