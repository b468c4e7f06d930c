#pragma once

#include "Classes/netpkt/Forward.h"

namespace Iocp::Android {
class TcpClient;
}

namespace Hollowmere {

/** Hands one packet of the game server to the handler of its id. A body that is cut off is dropped,
 *  and so is an id that nobody knows. */
void DispatchPacket(Iocp::Android::TcpClient* client, const void* packet, int length);
/** The same for the server-list server, which has two messages only. */
void DispatchServerListPacket(Iocp::Android::TcpClient* client, const void* packet, int length);

} // namespace Hollowmere
