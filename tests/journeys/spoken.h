#pragma once

#include "Classes/netpkt/net_packet.h"

#include <istream>
#include <memory>

namespace Hollowmere {
/** Reads the name of a packet. */
std::istream& operator>>(std::istream& words, PacketId& id);
} // namespace Hollowmere

/** Reads a packet's record from a text: its name without "NetPacket_", then its fields in order, as
 *  in Msg 0 0 "有人在吗" 青灯客 "". Texts with blanks are in quotes, lists begin with their count,
 *  and missing fields are zero. Null for an unknown record or an invalid field. */
std::unique_ptr<Hollowmere::NetPacket> readRecord(std::istream& words);
