#pragma once

#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/Forward.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Asks the player's last game server once whether an award is waiting for the hero.
 *
 *  The activity's background service creates an object for each query and polls it on its own
 *  thread; the game need not run. */
class AwardNotifyService {
public:
    /** Returns false when the profile has no server. The token is a secret of the hero. */
    bool Initialize(const pyx_singlebyte::XString& name, const pyx_singlebyte::XString& token,
                    const pyx_singlebyte::XString& profilePath);
    /** Returns true while the query is running. */
    bool Update();
    void Destroy();
    /** The texts of the notification: title, content and id. Empty when no award is waiting. */
    const pyx_singlebyte::XString& get_Result() const { return result_; }

private:
    using TcpClient = Iocp::Android::TcpClient;

    void netSend(PacketId id, const NetPacket& packet);
    void onNewClientConnect(TcpClient* client, void*, int connected);
    void onCloseClientConnect(TcpClient* client, void*, int wasConnected);
    void onReceiveClientData(TcpClient* client, void* packet, int length);
    void ProcessPacket_AwardNotifyToken(const NetPacket_IntStringString& packet);

    pyx_singlebyte::XString name_;
    pyx_singlebyte::XString token_;
    pyx_singlebyte::XString result_;
    TcpClient client_;
    bool finished_ = false;
};

} // namespace Hollowmere
