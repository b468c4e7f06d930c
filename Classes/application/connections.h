#pragma once

#include "Classes/netpkt/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <cstdint>
#include <memory>

namespace Iocp::Android {
class TcpClient;
}

namespace Hollowmere {

using pyx_singlebyte::XString;

struct AuthQuery;

/** The connections to the game server and to the server of the server list. */
class GameConnections {
public:
    static GameConnections* shared();

    /** Sends a request to the game server. Dropped while there is no connection. */
    void netSend(PacketId id, const NetPacket& packet);
    bool get_Connected() const;

    bool connectToServer(const PYX::Delegate<void()>& continuation);
    /** Runs what waits for the connection, once. The login scene calls it. */
    void runConnectContinuation();
    void dropConnectContinuation() { connectContinuation_ = nullptr; }
    /** The closing is not told to any scene. */
    void closeGameConnection();
    void set_PingValue(uint64_t value) { pingValue_ = value; }

    /** Asks for the servers, after connecting if need be. */
    bool getServerList();
    void requestServerList();
    bool connectToSvrlist();
    void closeSvrlistConnection();

    /** Blocks until the server's answer, or the end of the connection: never on the engine's
     * thread. */
    bool QueryAuthResult(XString& answer, const char* first, const char* key, bool ask);
    void PostAuthResult(const char* answer, const char* key);

protected:
    GameConnections();
    ~GameConnections();
    /** Once a frame: takes what has arrived. */
    void updateConnections();

private:
    using TcpClient = Iocp::Android::TcpClient;

    void sendAuthQueries();
    void onNewClientConnect(TcpClient* client, void*, int connected);
    void onCloseClientConnect(TcpClient* client, void*, int wasConnected);
    void onReceiveClientData(TcpClient* client, void* packet, int length);
    void onNewSvrlistConnect(TcpClient* client, void*, int connected);
    void onCloseSvrlistConnect(TcpClient* client, void*, int wasConnected);
    void onReceiveSvrlistData(TcpClient* client, void* packet, int length);

    std::unique_ptr<TcpClient> gameClient_;
    std::unique_ptr<TcpClient> svrlistClient_;
    std::unique_ptr<AuthQuery> auth_;
    PYX::Delegate<void()> connectContinuation_;
    uint64_t pingValue_ = 0;
};

} // namespace Hollowmere
