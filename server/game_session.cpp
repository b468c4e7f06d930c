#include "server/game_session.h"

#include "Classes/netpkt/common_records.h"
#include "server/feature.h"
#include "server/opening.h"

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
        other.refuse(Result_BackToLogin, "您的账号在别处登录");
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
    const std::lock_guard lock(world_.mutex);
    world_.begin();
    const World::Request* request = world_.findRequest(id);
    if (!request) {
        world_.unanswered.insert(id);
        return PYX::Log("Nobody answers request %s", NameOf(id).c_str());
    }
    if (!hero_ && (request->needsHero || !mayAsk())) return;
    if (request->function && !isOpenTo(*hero_, *request->function)) return;
    request->answer(*this, stream);
    world_.noteChange();
}

/** Limits the requests before the login to the speed of a person; ends the connection above it. */
bool GameSession::mayAsk() {
    const bool may = world_.strangers.requests.take(place);
    if (!may) End();
    return may;
}

void GameSession::Refuse(PacketId id, const std::string& reason) {
    const World::Request* request = world_.findRequest(id);
    refuse(request ? request->refusal : Result_Other, reason);
}

} // namespace peers
