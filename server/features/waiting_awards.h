#pragma once

#include "server/feature.h"

namespace peers {

/** An award that waits for a player who is not in the game: the phone's service asks for it. */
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
