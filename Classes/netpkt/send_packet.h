#pragma once

#include "Classes/netpkt/Forward.h"

namespace Iocp::Android {
class TcpClient;
}

namespace Hollowmere {

/** Sends a record to a server that expects scrambled bodies. Dropped while there is no connection,
 *  and when it is longer than a packet can be. */
void SendPacket(Iocp::Android::TcpClient& client, PacketId id, const NetPacket& record);

} // namespace Hollowmere
