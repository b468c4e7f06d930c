#pragma once

#include "server/packet_session.h"
#include "server/world.h"

namespace peers {

/** A player's connection to the game server. The features handle its requests. */
class GameSession : public PacketSession {
public:
    GameSession(loopback::Connection& connection, Courier& courier, Script& script, World& world);
    ~GameSession() override;

    /** Null until the player has a hero. */
    Hero* hero() const { return hero_; }
    /** Connects the hero to this player; another player who uses it is disconnected. */
    void take(Hero& hero);
    /** Called when the hero enters or leaves the world. */
    void enter();
    void leave();
    bool inWorld() const { return inWorld_; }

    /** Sends a result of that kind; its text disappears by itself. */
    void tell(int kind, const std::string& text = {});
    /** The text stays until the player closes it. */
    void refuse(int kind, const std::string& text);

    std::string account;  // empty until the login
    std::string entrance; // the account whose password was given, which may be bound to that one
    /** the client's address; see Strangers */
    const uint32_t place;

private:
    void Answer(PacketId id, NetReadStream& stream) override;
    void Refuse(PacketId id, const std::string& reason) override;

    /** Logs each id once, because clients can send any number of such requests. */
    void drop(PacketId id, const char* reason);
    void keepPace();
    bool mayAsk();

    World& world_;
    Hero* hero_ = nullptr;
    bool inWorld_ = false;
    int asked_ = 0; // requests before the login, above the limit of the address
    std::chrono::steady_clock::time_point next_; // when the next request is due
};

} // namespace peers
