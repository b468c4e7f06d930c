#include "Classes/netpkt/send_packet.h"

#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/net_packet.h"

namespace Hollowmere {

void SendPacket(Iocp::Android::TcpClient& client, PacketId id, const NetPacket& record) {
    if (client.get_State() != Iocp::Android::TcpClient::Connected) return;
    std::vector<uint8_t> packet = PackRecord(id, record);
    // The counter only increases for packets that are sent, so that it matches the server's.
    if (packet.empty()) return;
    constexpr size_t kHeader = sizeof(Iocp::NetHeader);
    NetPacket::MixEncrypt(packet.data() + kHeader, packet.size() - kHeader,
                          client.NextSendCounter());
    client.SendBuffer(packet.data(), int(packet.size()));
}

} // namespace Hollowmere
