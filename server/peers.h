#pragma once

#include "server/loopback.h"
#include "server/outbox.h"
#include "server/script.h"
#include "server/world.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <thread>

namespace peers {

struct Options {
    uint16_t gamePort = 0; // 0 chooses a free port
    uint16_t listPort = 0;
    uint16_t httpPort = 0;
    // Folders with files for clients; empty: no files.
    std::string httpFolder;
    std::string pushedFiles; // files that the game server sends
    std::string serverName = "幽谷一区";
    std::string worldFile;             // empty: the world is not saved
    bool ticks = true;                 // false: the caller calls the world's tick
    std::chrono::milliseconds pace{0}; // see World
    std::function<int64_t()> clock;    // seconds since 1970; empty: the computer's clock
};

/** All servers that the game needs: a game server, the server-list server and an HTTP server, on
 *  the loopback address. They run until the object is destroyed. */
class Peers {
public:
    explicit Peers(Options options = {});
    ~Peers();

    /** Both servers of the game end all connections and refuse new ones until Start. The HTTP
     *  server continues, because the login needs the update check. */
    void Stop();
    void Start();

    /** Saves the world. If that fails, the players are told before they leave. */
    void Save();

    /** The number of servers in the list. All of them lead to the same one. */
    void set_ServerCount(int count) { serverCount_ = count; }

    /** False when the world's file is invalid; then nothing is saved. */
    bool worldOpen() const { return worldOpen_; }
    /** Returns 0 when a port was not available. */
    uint16_t gamePort() const { return gamePort_.number(); }
    uint16_t listPort() const { return listPort_.number(); }
    uint16_t httpPort() const { return http_->port(); }
    /** Lock its mutex before use. */
    World& world() { return world_; }
    Script& script() { return script_; }

private:
    void runClock(const std::stop_token& stop);

    const Options options_;
    // Reserved, so that a game never connects to other programs while the servers are stopped.
    const loopback::ReservedPort gamePort_{options_.gamePort}, listPort_{options_.listPort};
    std::atomic<int> serverCount_ = 1;
    Script script_;
    World world_;
    bool worldOpen_ = false;
    Courier courier_;
    // Declared last, so that they end before the other members.
    std::optional<loopback::Server> game_, list_, http_;
    std::jthread clock_;
};

} // namespace peers
