#pragma once

#include "server/feature.h"

namespace peers {

/** Payments that a channel's service has taken. */
class Payments : public Feature {
public:
    explicit Payments(World& world);
    void SerializeXml(XmlNode& node, int load) override;

    std::map<std::string, int32_t> received; // hundredths, by their order

private:
    void note(GameSession& session, Hollowmere::NetPacket_IntString& payment);
};

} // namespace peers
