#pragma once

#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/Forward.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Asks the player's last game server once whether an award waits for the hero.
 *
 * The activity's background service makes one for each query and polls it on its own thread; the
 * game need not run. */
class AwardNotifyService {
public:
    /** False when the profile names no server. The token is a secret of the hero's. */
    bool Initialize(const pyx_singlebyte::XString& name, const pyx_singlebyte::XString& token,
                    const pyx_singlebyte::XString& profilePath);
    /** True as long as the query goes on. */
    bool Update();
    void Destroy();
    /** What the service shows: title, content and id, or empty when no award waits. */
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
