/*
 * Starts, runs and stops the game server, the server list and the HTTP server around one shared
 * world. Each connection gets a session that runs inside its server's handler. A clock thread
 * ticks the world about once a second and saves it at intervals. The world's mutex guards ticks
 * and announcements, and the destructor ends the clock and both game servers before the last save.
 */
#include "server/peers.h"

#include "Classes/netpkt/session_records.h"
#include "server/features/announcements.h"
#include "server/game_session.h"
#include "server/http_server.h"

#include <condition_variable>

using namespace Hollowmere;

namespace peers {

namespace {

/** The Chinese numeral of a number below 100. */
std::string numeral(int number) {
    constexpr const char* kDigits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    // 10 gives 十, 12 gives 十二 and 21 gives 二十一: the leading digit is written from 20 on only, and
    // a final zero is the empty string.
    std::string text = number >= 20 ? kDigits[number / 10 % 10] : "";
    if (number >= 10) text += "十";
    return text + kDigits[number % 10];
}

/** The oldest copies of the server are full, and the last ones have just been opened. */
uint8_t stateOf(int server, int count) {
    constexpr int kLastFull = 4, kLastBusy = 8, kNewest = 3;
    constexpr uint8_t kSmooth = 0, kBusy = 1, kFull = 2, kNew = 1 << 4;
    if (server == 1) return kSmooth; // the real one
    // Tested before the full and busy ranges, so that a short list has new servers, too: of 5
    // servers, 3 to 5 are new and only 2 is full. Of 12, 2 to 4 are full, 5 to 8 busy, 9 smooth
    // and 10 to 12 new.
    if (server > count - kNewest) return kNew;
    return server <= kLastFull ? kFull : server <= kLastBusy ? kBusy : kSmooth;
}

/** Lists the only game server, and copies of it under other names. */
class ListSession : public PacketSession {
public:
    ListSession(loopback::Connection& connection, Courier& courier, Script& script,
                const std::string& name, uint16_t gamePort, const std::atomic<int>& count)
        : PacketSession(connection, courier, script, false), name_(name), gamePort_(gamePort),
          count_(count) {}

private:
    void Answer(PacketId id, NetReadStream&) override {
        if (id != PacketId::ServerList) return;
        NetPacket_ListGameServer list;
        for (int i = 1; i <= count_; ++i) {
            NetPacket_ListGameServer::ServerInfo& server = list.servers.emplace_back();
            server.name = XString(i == 1 ? name_ : "幽谷" + numeral(i) + "区");
            server.address = "127.0.0.1";
            server.port = gamePort_;
            server.flags = server.kOffered;
            server.state = stateOf(i, count_);
        }
        Send(PacketId::ListServer, list);
    }
    void Refuse(PacketId, const std::string& reason) override {
        Send(PacketId::Error, NetPacket_IntString(INT32_MIN | 1, XString(reason)));
    }

    const std::string& name_;
    const uint16_t gamePort_;
    // Refers to the counter of Peers, so a change shows in the next list that a client requests.
    const std::atomic<int>& count_;
};

} // namespace

Peers::Peers(Options options) : options_(std::move(options)) {
    if (options_.clock) world_.clock = options_.clock;
    worldOpen_ = options_.worldFile.empty() || world_.open(options_.worldFile);
    world_.serverName = options_.serverName;
    world_.pushedFiles = options_.pushedFiles;
    world_.pace = options_.pace;
    // The world must be set up by now, because clients can connect from here on.
    Start();
    if (options_.ticks)
        clock_ = std::jthread([this](const std::stop_token& stop) { runClock(stop); });
}

Peers::~Peers() {
    // Assigning an empty thread stops the old one and waits for its end, so no tick or periodic
    // save runs during the steps below.
    clock_ = {};
    Stop();
    world_.save();
}

void Peers::runClock(const std::stop_token& stop) {
    std::mutex mutex;
    std::condition_variable_any wake;
    std::unique_lock lock(mutex);
    constexpr int kPause = 10, kPauseAlone = 60; // seconds between two files: they are large
    for (int unsaved = 0; !stop.stop_requested();) {
        bool isAlone;
        // The condition is never true, so this waits a full second unless a stop is requested.
        // Then it returns early, and one more tick runs before the loop ends.
        wake.wait_for(lock, stop, std::chrono::seconds(1), [] { return false; });
        {
            // Released before Save, which locks the same mutex when saving fails.
            const std::lock_guard worldLock(world_.mutex);
            world_.tick();
            isAlone = world_.sessions.empty();
        }
        // If somebody joins after 30 ticks without a save, the limit falls from 60 to 10 and the
        // next tick saves at once.
        if (++unsaved < (isAlone ? kPauseAlone : kPause)) continue;
        unsaved = 0;
        Save();
    }
}

void Peers::Save() {
    if (world_.save()) return;
    const std::lock_guard lock(world_.mutex);
    world_.get<Announcements>().tellAll("存盘失败，磁盘可能满了。现在退出会丢掉刚才的进度");
}

void Peers::Start() {
    script_.delays.Skip(false);
    game_.emplace(
        [this](loopback::Connection& connection) {
            GameSession(connection, courier_, script_, world_).Run();
        },
        gamePort());
    list_.emplace(
        [this](loopback::Connection& connection) {
            ListSession(connection, courier_, script_, options_.serverName, gamePort(),
                        serverCount_)
                .Run();
        },
        listPort());
    // Stop leaves this server running, and a second emplace would destroy it.
    if (http_) return;
    http_.emplace(
        [this](loopback::Connection& connection) {
            ServeHttp(connection, script_, options_.httpFolder);
        },
        options_.httpPort);
}

void Peers::Stop() {
    // Comes first, so that sessions in a scripted delay do not hold up the end of the servers.
    script_.delays.Skip(true);
    game_.reset();
    list_.reset();
}

} // namespace peers
