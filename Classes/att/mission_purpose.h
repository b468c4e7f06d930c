#pragma once

#include "Classes/att/attributes.h"

#include <map>
#include <memory>

namespace Hollowmere {

class QVMission;
class QVMissionSubject;
class QVPopulaceUnit;

/** Where a mission leads the player next. */
struct NavigateRefPopulace {
    enum Kind : int32_t {
        kNowhere = 0,
        kOffers = 1, // who gives the mission
        kTakes = 2,  // who takes it back
        kMonster = 3,
        kTalk = 4,
        kBuddy = 5,
        kGoods = 6,
        kFunction = 7, // a button of the main screen
    };
    _GUID Populace; // record of whom to go to
    Kind kind = kNowhere;
    pyx_singlebyte::XString Tag;
    _GUID Target; // what to look for there; its first word is the button's tag
};

/** What a mission asks for. It holds no progress: that is the accepted mission's. */
class MissionPurpose : public AuxIUnknown<> {
public:
    using Populace = std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>>;

    /** A visit for kinds that do not exist. */
    static REF<MissionPurpose> CreatePurpose(MissionPurposeClassify kind);

    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;
    virtual bool IsPayable(QVMission* mission, const QVMissionSubject* subject) const = 0;
    virtual bool ExecuteComplete(QVMission*, QVMissionSubject*) { return true; }
    virtual pyx_singlebyte::XString GetDescription(QVMission* mission, QVMissionSubject* subject,
                                                   bool flag) const = 0;
    /** `units` are those of the map that the hero is on. */
    virtual NavigateRefPopulace GetNavigateRefs(const Populace& units) const { return {}; }

    /** Whether it asks to beat that monster, given by its populace record. */
    virtual bool IsTarget(const _GUID& populace) const { return false; }
    /** Whether it asks for that item. */
    virtual bool Wants(const _GUID& item) const { return false; }

    LString Desc;
};

} // namespace Hollowmere
