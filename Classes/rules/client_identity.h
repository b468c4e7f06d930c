#pragma once

namespace Hollowmere {

/** The versions and the channel that a client reports to game servers and update servers. */
struct ClientIdentity {
    static constexpr int kClientVersion = 20335;
    static constexpr int kProtocolVersion = 20300;
    static constexpr const char* kChannel = "vy"; // the shop that distributes the client
};

} // namespace Hollowmere
