#pragma once

#include "server/packet_session.h"
#include "server/world.h"

namespace peers {

/** One player's connection to the game server. What it does is told by the features. */
class GameSession : public PacketSession {
public:
    GameSession(loopback::Connection& connection, Courier& courier, Script& script, World& world);
    ~GameSession() override;

    /** Null until the player has one. */
    Hero* hero() const { return hero_; }
    /** This player has the hero from now on; another one who has it is thrown out. */
    void take(Hero& hero);
    /** The hero is in the world, or no longer. */
    void enter();
    void leave();
    bool inWorld() const { return inWorld_; }

    /** A result of that kind; a text is shown for a while. */
    void tell(int kind, const std::string& text = {});
    /** The text is shown until the player closes it. */
    void refuse(int kind, const std::string& text);

    std::string account; // empty until the login
    /** Where the client is; see Strangers. */
    const uint32_t place;

private:
    void Answer(PacketId id, NetReadStream& stream) override;
    void Refuse(PacketId id, const std::string& reason) override;

    bool mayAsk();

    World& world_;
    Hero* hero_ = nullptr;
    bool inWorld_ = false;
};

} // namespace peers
