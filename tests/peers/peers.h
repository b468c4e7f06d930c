#pragma once

#include "tests/peers/script.h"
#include "tests/peers/world.h"
#include "tests/support/loopback.h"

#include <string>
#include <vector>

namespace peers {

struct Options {
    uint16_t gamePort = 0; // 0 takes a free one
    uint16_t listPort = 0;
    uint16_t httpPort = 0;
    std::string httpFolder = ".";
    std::string pushedFiles = "."; // what the game server sends when the client asks for a file
    std::string serverName = "幽谷一区";
};

/** All that the game talks to: a game server, the server-list server, which names that one, and an
 *  HTTP server, on the loopback address, until the object ends. */
class Peers {
public:
    explicit Peers(Options options = {});

    uint16_t gamePort() const { return game_.port(); }
    uint16_t listPort() const { return list_.port(); }
    uint16_t httpPort() const { return http_.port(); }
    /** Lock its mutex. */
    World& world() { return world_; }
    Script& script() { return script_; }

private:
    const Options options_;
    Script script_;
    World world_;
    // Last, so that nobody is served any more when the rest goes.
    loopback::Server game_;
    loopback::Server list_;
    loopback::Server http_;
};

} // namespace peers
