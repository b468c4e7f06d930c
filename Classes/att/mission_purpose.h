#pragma once

#include "Classes/att/attributes.h"

#include <map>
#include <memory>

namespace Hollowmere {

class QVMission;
class QVMissionSubject;
class QVPopulaceUnit;

/** The place to which a mission leads the player next. */
struct NavigateRefPopulace {
    enum Kind : int32_t {
        kNowhere = 0,
        kOffers = 1, // the person who gives the mission
        kTakes = 2,  // the person who takes it back
        kMonster = 3,
        kTalk = 4,
        kBuddy = 5,
        kGoods = 6,
        kFunction = 7, // a button of the main screen
    };
    _GUID Populace; // record of the person to visit
    Kind kind = kNowhere;
    pyx_singlebyte::XString Tag;
    _GUID Target; // the thing to look for there; its first word is the button's tag, or the mission
};

/** The task of a mission. The progress is stored in the accepted mission, not here. */
class MissionPurpose : public AuxIUnknown<> {
public:
    using Populace = std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>>;

    /** Unknown kinds become a visit. */
    static REF<MissionPurpose> CreatePurpose(MissionPurposeClassify kind);

    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;
    virtual bool IsPayable(QVMission* mission, const QVMissionSubject* subject) const = 0;
    virtual bool ExecuteComplete(QVMission*, QVMissionSubject*) { return true; }
    virtual pyx_singlebyte::XString GetDescription(QVMission* mission, QVMissionSubject* subject,
                                                   bool flag) const = 0;
    /** The progress, such as 3/5; empty if a single deed is enough. */
    virtual pyx_singlebyte::XString GetCount(const QVMission*, const QVMissionSubject*) const {
        return {};
    }
    /** `units` are the units of the hero's map. */
    virtual NavigateRefPopulace GetNavigateRefs(const Populace& units) const { return {}; }

    /** Whether the task requires to beat that monster, given by its populace record. */
    virtual bool IsTarget(const _GUID& populace) const { return false; }
    /** Whether the task requires that item. */
    virtual bool Wants(const _GUID& item) const { return false; }

    LString Desc;
};

} // namespace Hollowmere
