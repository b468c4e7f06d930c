/*
 * Appends raw bytes to a growing packet buffer; the 512 reserved bytes are capacity, not a limit.
 */
#include "Classes/netpkt/net_stream.h"

namespace Hollowmere {

NetWriteStream::NetWriteStream() {
    bytes_.reserve(512);
}

void NetWriteStream::Write(const void* source, size_t count) {
    const auto* first = static_cast<const uint8_t*>(source);
    bytes_.insert(bytes_.end(), first, first + count);
}

} // namespace Hollowmere
