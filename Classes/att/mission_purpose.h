#pragma once

#include "Classes/att/attributes.h"

namespace Hollowmere {

class QVMission;
class QVMissionSubject;

/** What a mission asks for. It holds no progress: that is the accepted mission's. */
class MissionPurpose : public AuxIUnknown<> {
public:
    static REF<MissionPurpose> CreatePurpose(MissionPurposeClassify kind);

    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;
    virtual bool IsPayable(QVMission* mission, const QVMissionSubject* subject) const = 0;
    virtual bool ExecuteComplete(QVMission*, QVMissionSubject*) { return true; }
    virtual pyx_singlebyte::XString GetDescription(QVMission* mission, QVMissionSubject* subject,
                                                   bool flag) const = 0;

    /** Whether it asks to beat that monster, given by its populace record. */
    virtual bool IsTarget(const _GUID& populace) const { return false; }

    LString Desc;
};

} // namespace Hollowmere
