#pragma once

#include "Classes/netpkt/Forward.h"

namespace Iocp::Android {
class TcpClient;
}

namespace Hollowmere {

/** Passes a packet of the game server to the handler of its id. Packets with an incomplete body or
 *  an unknown id are dropped. */
void DispatchPacket(Iocp::Android::TcpClient* client, const void* packet, int length);
/** The same for the server-list server, which has only two messages. */
void DispatchServerListPacket(Iocp::Android::TcpClient* client, const void* packet, int length);

} // namespace Hollowmere
