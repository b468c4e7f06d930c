#pragma once

#include "Classes/netpkt/packet_ids.h"

#include <set>

namespace Iocp::Android {
class TcpClient;
}

namespace Hollowmere {

/** Passes a packet of the game server to the handler of its id. Packets with an incomplete body or
 *  an unknown id are dropped; each id is logged once. */
void DispatchPacket(Iocp::Android::TcpClient* client, const void* packet, int length);
/** The same for the server-list server, which has only two messages. */
void DispatchServerListPacket(Iocp::Android::TcpClient* client, const void* packet, int length);
/** The ids of the packets that were dropped since the start. */
const std::set<PacketId>& UnknownPackets();

} // namespace Hollowmere
