#pragma once

#include "server/loopback.h"
#include "server/outbox.h"
#include "server/script.h"
#include "server/world.h"

#include <atomic>
#include <optional>
#include <string>
#include <thread>

namespace peers {

struct Options {
    uint16_t gamePort = 0; // 0 takes a free one
    uint16_t listPort = 0;
    uint16_t httpPort = 0;
    // Folders with files for clients; without one nothing is handed out.
    std::string httpFolder;
    std::string pushedFiles; // by the game server
    std::string serverName = "幽谷一区";
    std::string worldFile; // empty: the world ends with the servers
    bool ticks = true;     // else somebody else calls the world's tick
};

/** All that the game talks to: a game server, the server-list server, which names that one, and an
 *  HTTP server, on the loopback address, until the object ends. */
class Peers {
public:
    explicit Peers(Options options = {});
    ~Peers();

    /** The game's two servers cut all connections and refuse new ones until the start. Files are
     * still served: without the update check nobody gets to the login. */
    void Stop();
    void Start();

    /** How many servers the list names. All of them lead to the only one there is. */
    void set_ServerCount(int count) { serverCount_ = count; }

    /** False when the world's file makes no sense; nothing is saved then. */
    bool worldOpen() const { return worldOpen_; }
    /** 0 when a port could not be had. */
    uint16_t gamePort() const { return gamePort_.number(); }
    uint16_t listPort() const { return listPort_.number(); }
    uint16_t httpPort() const { return http_->port(); }
    /** Lock its mutex. */
    World& world() { return world_; }
    Script& script() { return script_; }

private:
    void runClock(const std::stop_token& stop);

    const Options options_;
    // A game that tries to reach stopped servers must not find those of somebody else.
    const loopback::ReservedPort gamePort_{options_.gamePort}, listPort_{options_.listPort};
    std::atomic<int> serverCount_ = 1;
    Script script_;
    World world_;
    const bool worldOpen_;
    Courier courier_;
    // Last, so that nobody is served any more when the rest goes.
    std::optional<loopback::Server> game_, list_, http_;
    std::jthread clock_;
};

} // namespace peers
