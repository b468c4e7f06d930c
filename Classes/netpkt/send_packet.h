#pragma once

#include "Classes/netpkt/Forward.h"

namespace Iocp::Android {
class TcpClient;
}

namespace Hollowmere {

/** Sends a record to a server that expects scrambled bodies. The record is dropped when there is no
 *  connection or when it is too long for a packet. */
void SendPacket(Iocp::Android::TcpClient& client, PacketId id, const NetPacket& record);

} // namespace Hollowmere
