#pragma once

#include "Classes/netpkt/Forward.h"
#include "server/packet_session.h"
#include "server/world.h"

namespace peers {

/** One player's connection to the game server. */
class GameSession : public PacketSession {
public:
    GameSession(loopback::Connection& connection, Script& script, World& world,
                const std::string& pushedFiles)
        : PacketSession(connection, script, true), world_(world), pushedFiles_(pushedFiles) {}

    // One operation for each request, while the world is locked.
    void Handshake(Hollowmere::NetPacket_IntIntString& request);
    void SendFile(Hollowmere::NetPacket_IntIntString& request);
    void Ping(Hollowmere::NetPacket_Ping& request);
    void NotePayment(Hollowmere::NetPacket_IntString& request);
    void QueryAward(Hollowmere::NetPacket_StringString& request);
    void Login(Hollowmere::NetPacket_4String& request);
    void BindAccount(Hollowmere::NetPacket_4String& request);
    void ChangePassword(Hollowmere::NetPacket_4String& request);
    void CreateAccount(Hollowmere::NetPacket_4String& request);
    void CreateHero(Hollowmere::NetPacket_NewHero& request);
    void NextSubject(Hollowmere::NetPacket_Int& request);
    void NextUnits(Hollowmere::NetPacket_Int& request);
    void NextCompanion(Hollowmere::NetPacket_Int& request);
    void NextWallet(Hollowmere::NetPacket_WalletSynchClient& request);
    void FinishLoading(Hollowmere::NetPacket_Null& request);

private:
    void Answer(uint16_t id, NetReadStream& stream) override;
    void Refuse(uint16_t id, const std::string& reason) override;
    /** The player reads the text; a reason to refuse ends the request. */
    void Tell(int result, const std::string& text = {});
    void EnterWith(const std::string& account);
    void SendHero();
    Hero* hero();

    World& world_;
    const std::string& pushedFiles_;
    std::string account_; // empty until the login
    bool loading_ = false;
};

} // namespace peers
