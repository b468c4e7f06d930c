#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** Where the hero is on the hell road. */
class QVHellroadSubject : public QVSubject {
public:
    static constexpr uint32_t kHells = 8; // on a road

    PYX::MultDelegate<void(QVHellroadSubject*, int event)> HellroadChanged; // always 1

    const char* get_SubjectName() const override { return "Hellroad"; }
    int SerializeXml(XmlNode& node, int load) override;

    void NextHurdles();

    void FlushHurdles(const NetPacket_FlushHellroad& packet);

    uint32_t Hell = 0; // kHells and more: the road is crossed
    uint32_t Road = 0;

private:
    uint32_t kept_ = 0; // only kept for the server
};

} // namespace Hollowmere
