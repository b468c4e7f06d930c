#pragma once

#include "server/feature.h"

namespace peers {

/** Awards that wait for players who are not in the game: the phone's service asks for them. */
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
