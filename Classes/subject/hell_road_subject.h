#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/hell_road_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The hero's progress on the hell road. */
class QVHellroadSubject : public QVSubject, public HellroadState {
public:
    PYX::MultDelegate<void(QVHellroadSubject*, int event)> HellroadChanged; // `event` is always 1

    const char* get_SubjectName() const override { return "Hellroad"; }
    int SerializeXml(XmlNode& node, int load) override;

    void NextHurdles();

    void FlushHurdles(const NetPacket_FlushHellroad& packet);
};

} // namespace Hollowmere
