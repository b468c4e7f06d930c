#include "server/game_session.h"

#include "Classes/netpkt/common_records.h"
#include "server/feature.h"
#include "server/features/accounts.h"
#include "server/opening.h"

#include <thread>
#include <utility>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int kFailed = INT32_MIN; // the sign bit

} // namespace

GameSession::GameSession(loopback::Connection& connection, Courier& courier, Script& script,
                         World& world)
    : PacketSession(connection, courier, script, true), place(connection.place()), world_(world) {
    const std::lock_guard lock(world_.mutex);
    world_.sessions.insert(this);
}

GameSession::~GameSession() {
    const std::lock_guard lock(world_.mutex);
    world_.sessions.erase(this);
    leave();
}

void GameSession::take(Hero& hero) {
    if (hero_ != &hero) leave();
    if (hero.session_ && hero.session_ != this) {
        GameSession& other = *hero.session_;
        other.refuse(Result_BackToLogin, Accounts::playedElsewhere(other.account));
        other.leave();
    }
    hero_ = &hero;
    hero.session_ = this;
}

void GameSession::enter() {
    if (!hero_ || std::exchange(inWorld_, true)) return;
    for (const auto& [name, feature] : world_.features()) feature->entered(*hero_);
}

void GameSession::leave() {
    if (!hero_) return;
    if (std::exchange(inWorld_, false))
        for (const auto& [name, feature] : world_.features()) feature->left(*hero_);
    hero_->session_ = nullptr;
    hero_ = nullptr;
}

void GameSession::tell(int kind, const std::string& text) {
    Send(PacketId::Error, NetPacket_IntString(kind, XString(text)));
}

void GameSession::refuse(int kind, const std::string& text) {
    tell(kind | kFailed, text);
}

void GameSession::Answer(PacketId id, NetReadStream& stream) {
    theAtt.initGlobalDatabase();
    keepPace();
    const std::lock_guard lock(world_.mutex);
    world_.begin();
    if (!hero_ && !mayAsk()) return;
    const World::Request* request = world_.findRequest(id);
    if (!request) return drop(id, "Nobody answers");
    if (!hero_ && request->needsHero) return;
    if (request->function && !testOpen(world_, *hero_, *request->function)) return;
    request->answer(*this, stream);
    if (stream.failed()) drop(id, "Can't read");
    world_.noteChange();
}

void GameSession::drop(PacketId id, const char* reason) {
    if (world_.unanswered.insert(id).second) PYX::Log("%s request %s", reason, NameOf(id).c_str());
}

/** Delays a client that sends requests faster than a person can play, so that it can't slow down
 *  the others. */
void GameSession::keepPace() {
    constexpr int kAtOnce = 200; // allows a burst, such as the pages after a login
    next_ = std::max(next_, std::chrono::steady_clock::now() - kAtOnce * world_.pace) + world_.pace;
    std::this_thread::sleep_until(next_);
}

/** Limits the requests before the login to the speed of a person; ends the connection above it. The
 *  first requests of a connection are free, because other clients of its address may have used up
 *  the limit. */
bool GameSession::mayAsk() {
    constexpr int kFree = 20;
    const bool may = world_.strangers.requests.take(place) || ++asked_ <= kFree;
    if (!may) End();
    return may;
}

void GameSession::Refuse(PacketId id, const std::string& reason) {
    const World::Request* request = world_.findRequest(id);
    refuse(request ? request->refusal : Result_Other, reason);
}

} // namespace peers
