/*
 * Keeps a quest log in memory, so that code which asks for quests can be tested without the real
 * rules. Tests fill the public fields, and the overridden queries answer from them. Accepting and
 * completing change the log first and then raise MissionChanged, so subscribers see the new state.
 */
#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/subject/missions_subject.h"

#include <set>

/** Quests whose state a test can set. */
struct Missions : Hollowmere::QVMissionSubject {
    // With 3 here, quests 1 to 3 count as completed and 4 doesn't. CompleteMission() leaves this
    // number alone, so a test has to raise it itself.
    uint32_t completed = 0; // all quests up to this number are completed
    std::set<uint32_t> payable, offered;
    bool hasRoom = true; // for awards

    // A given record is shared, not copied, so the ID is written into the caller's object. Without
    // one, a blank record is created.
    void accept(uint32_t id, Hollowmere::MissionAttribute* record = nullptr) {
        const auto mission = std::make_shared<Hollowmere::QVMission>();
        mission->Attribute = record ? REF<Hollowmere::MissionAttribute>::share(record)
                                    : REF(new Hollowmere::MissionAttribute);
        mission->Attribute->ID = id;
        log_.push_back(mission);
    }

    const char* get_SubjectName() const override { return "Mission"; }
    int SerializeXml(Hollowmere::XmlNode&, int) override { return 1; }
    bool IsCompleted(uint32_t id) const override { return id <= completed; }
    std::shared_ptr<Hollowmere::QVMission> LookforMission(uint32_t id) const override {
        for (const auto& mission : log_)
            if (mission->Attribute->ID == id) return mission;
        return {};
    }
    const std::vector<std::shared_ptr<Hollowmere::QVMission>>& get_Missions() const override {
        return log_;
    }
    bool IsPayable(Hollowmere::QVMission* mission) const override {
        return payable.contains(mission->Attribute->ID);
    }
    bool _CheckAcceptMission(const Hollowmere::MissionAttribute* record, unsigned) const override {
        return record && offered.contains(record->ID);
    }
    bool _CheckAdward(Hollowmere::QVMission*) const override { return hasRoom; }
    std::shared_ptr<Hollowmere::QVMission> AcceptMission(uint32_t id) override {
        // Withdrawn before the event, so that a subscriber no longer finds the quest on offer.
        offered.erase(id);
        accept(id, Hollowmere::theAtt.Find<Hollowmere::MissionAttribute>(id));
        MissionChanged(this, Hollowmere::Mission_Accepted, id, 0);
        return log_.back();
    }
    std::shared_ptr<Hollowmere::QVMission> CompleteMission(uint32_t id, bool) override {
        // This pointer keeps the quest alive after it leaves the log. For an unknown number it is
        // null, and the event is raised all the same.
        const auto mission = LookforMission(id);
        std::erase(log_, mission);
        MissionChanged(this, Hollowmere::Mission_Completed, id, 0);
        return mission;
    }

private:
    std::vector<std::shared_ptr<Hollowmere::QVMission>> log_;
};
