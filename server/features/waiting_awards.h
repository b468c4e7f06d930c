#pragma once

#include "server/feature.h"

namespace peers {

/** Awards that wait for offline players. A background service on the phone requests them. */
class WaitingAwards : public Feature {
public:
    struct Award {
        int32_t id = 0;
        std::string title, content;
        void SerializeXml(XmlNode& node, int load);
    };

    explicit WaitingAwards(World& world);

    OfEachHero<Award> of{*this};

private:
    void query(GameSession& session, Hollowmere::NetPacket_StringString& request);
};

} // namespace peers
