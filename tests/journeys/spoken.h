#pragma once

#include "Classes/netpkt/net_packet.h"

#include <istream>
#include <memory>

namespace Hollowmere {
/** By its name. */
std::istream& operator>>(std::istream& words, PacketId& id);
} // namespace Hollowmere

/** A packet's record from a text: its name without "NetPacket_" and its fields in their order, as
 * in Msg 0 0 "有人在吗" 青灯客 "". Texts with blanks stand in quotes, lists begin with their count,
 * and missing fields are zero. Null when there is no such record or a field makes no sense. */
std::unique_ptr<Hollowmere::NetPacket> readRecord(std::istream& words);
