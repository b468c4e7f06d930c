#pragma once

#include "Classes/att/mission_attributes.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <utility>
#include <vector>

namespace Hollowmere {

enum MissionEvent : int32_t {
    Mission_Accepted = 0,
    Mission_Removed = 1,
    Mission_Completed = 2,
    Mission_Progressed = 3,
    Mission_LevelChanged = 4, // other missions can be accepted now
    Mission_AllCame = 5,      // the hero was loaded
};

/** A mission that the hero has accepted. */
class QVMission {
public:
    /** Creates a mission without progress. Empty for an unknown ID. */
    static std::shared_ptr<QVMission> make(uint32_t id);
    void FillSorttag(const QVMissionSubject& subject);

    REF<MissionAttribute> Attribute;
    int32_t Progress = 0; // counted by the server
    uint32_t Sorttag = 0; // smaller values are more urgent
};

/** The missions that the hero has accepted and completed.
 *
 *  The server counts the progress and answers each request. The client already changes its state
 *  when the player accepts a mission or hands it in; the answer then changes nothing more. */
class QVMissionSubject : public QVSubject {
public:
    static constexpr size_t kMostMissions = 10; // accepted at the same time
    static constexpr uint32_t kLastMission = 1'048'576;

    PYX::MultDelegate<void(QVMissionSubject*, MissionEvent, unsigned mission, int value)>
        MissionChanged;
    uint32_t Followed = 0; // the mission for which the player has last set out

    const char* get_SubjectName() const override { return "Mission"; }
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;
    void OnOwnerLevelChanged(int) override { MissionChanged(this, Mission_LevelChanged, 0, 0); }
    /** Highlights the button of the buddies while one can be hired. */
    void SetAni() override;

    virtual bool IsCompleted(uint32_t id) const;
    /** The accepted mission, or empty. */
    virtual std::shared_ptr<QVMission> LookforMission(uint32_t id) const;
    /** The accepted missions, the most urgent first. */
    virtual const std::vector<std::shared_ptr<QVMission>>& get_Missions() const { return log_; }
    /** Whether the mission can be handed in. */
    virtual bool IsPayable(QVMission* mission) const;
    /** The accepted missions with this kind of purpose that can't be handed in yet, each with its
     *  purpose. The pointers are valid until the accepted missions change. */
    template <class Purpose = MissionPurpose>
    auto Underway() const {
        return accepted<Purpose>(false);
    }
    /** The same for those that can be handed in. */
    template <class Purpose = MissionPurpose>
    auto Payable() const {
        return accepted<Purpose>(true);
    }
    /** Whether the hero can accept it now, or after gaining `levels` levels. */
    virtual bool _CheckAcceptMission(const MissionAttribute* record, unsigned levels) const;
    /** Whether the bags have room for the award after the required items were handed over. */
    virtual bool _CheckAdward(QVMission* mission) const;
    /** False if the award would raise the hero's paper money above the limit. */
    bool HasRoomForMoney(const MissionAttribute& record) const;
    /** The missions that can be accepted, the lowest level first. A preview also contains the next
     *  mission of the main line if it needs only a few levels more. */
    std::vector<const MissionAttribute*> LookforAcceptableMission(bool preview) const;

    /** The hero accepts a mission from a person, or hands it in, and the server is told. If the
     *  connection ends before it has answered, `RepeatUnanswered` does so again. */
    void AcceptFrom(uint32_t personId, uint32_t id);
    void HandInTo(uint32_t personId, uint32_t id);
    /** Called after a lost connection, when the hero is on its map again. What the server has done
     *  already is not repeated. */
    void RepeatUnanswered();

    // These return the mission, or empty when nothing changed.
    virtual std::shared_ptr<QVMission> AcceptMission(uint32_t id);
    /** `force`: the server has completed it, so only the room for the award is checked. */
    virtual std::shared_ptr<QVMission> CompleteMission(uint32_t id, bool force);
    /** Asks the server to delete it, or tells the player that the server has deleted it. */
    std::shared_ptr<QVMission> DeleteMission(uint32_t id, bool request);
    void ChangeRecode(QVMission& mission, int progress);
    /** Called when the server has refused a mission that the client had completed. */
    std::shared_ptr<QVMission> TakeBack(uint32_t id);

private:
    struct Deed {
        bool handsIn;
        uint32_t personId, id;
        bool isAnswered = false;
    };

    template <class Purpose>
    std::vector<std::pair<const QVMission*, const Purpose*>> accepted(bool payable) const {
        std::vector<std::pair<const QVMission*, const Purpose*>> found;
        for (const auto& mission : get_Missions())
            if (const auto* purpose =
                    dynamic_cast<const Purpose*>(mission->Attribute->Purpose.get());
                purpose && IsPayable(mission.get()) == payable)
                found.emplace_back(mission.get(), purpose);
        return found;
    }
    void awaitAnswer(const Deed& deed);
    int missingSlots(const MissionAttribute& record) const;
    std::shared_ptr<QVMission> take(uint32_t id);
    void sort();

    std::vector<uint32_t> completed_; // bit n of word m: mission 32 * m + n
    std::vector<std::shared_ptr<QVMission>> log_;
    std::vector<std::shared_ptr<Deed>> deeds_; // the server may not know the last ones
};

} // namespace Hollowmere
