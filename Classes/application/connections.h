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
    /** Runs the continuation of `connectToServer`, once. The login scene calls it. */
    void runConnectContinuation();
    void dropConnectContinuation() { connectContinuation_ = nullptr; }
    /** Closes the connection without telling the scene. */
    void closeGameConnection();
    /** Closes the connection, and tells the scene that it was lost. */
    void loseGameConnection();

    /** Requests the list of servers; connects first if necessary. */
    bool getServerList();
    void requestServerList();
    bool connectToSvrlist();
    void closeSvrlistConnection();

    /** Blocks until the server answers or the connection ends: never call it on the engine's
     *  thread. */
    bool QueryAuthResult(XString& answer, const char* first, const char* key, bool ask);
    void PostAuthResult(const char* answer, const char* key);

protected:
    GameConnections();
    ~GameConnections();
    /** Handles the received packets; called once a frame. */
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
};

} // namespace Hollowmere
