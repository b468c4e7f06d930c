#pragma once

#include "Classes/netpkt/packet_ids.h"

#include <cstdint>

namespace Iocp {

/** Precedes every body and is never scrambled. */
struct NetHeader {
    Hollowmere::PacketId id;
    uint16_t length; // of the whole packet, this header included
};

constexpr int kMaxPacketLength = 65535;
constexpr uint16_t kPacketIdEnd = 294;

} // namespace Iocp
