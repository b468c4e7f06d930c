#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/net_stream.h"

#include <zlib.h>

namespace Hollowmere {

namespace {

/** Counts the merged packets that lie in one another. */
class Nesting {
public:
    Nesting() { ++depth_; }
    ~Nesting() { --depth_; }
    static constexpr int kMost = 4;
    int depth() const { return depth_; }

private:
    static inline thread_local int depth_ = 0;
};

} // namespace

/** Several packets, compressed into one. They go the way of all packets, in their order. */
void ProcessPacket_MergedPacket(TcpClient* client, NetReadStream& stream) {
    const Nesting nesting;
    if (nesting.depth() > Nesting::kMost) return;
    std::vector<uint8_t> packets(stream.ReadRaw<uint16_t>());
    const std::string_view compressed = stream.ReadRest();
    uLongf size = packets.size();
    if (uncompress(packets.data(), &size, reinterpret_cast<const Bytef*>(compressed.data()),
                   compressed.size()) != Z_OK)
        return;

    const uint32_t connection = client->generation();
    Iocp::NetHeader header;
    for (size_t start = 0; size - start >= sizeof header; start += header.length) {
        memcpy(&header, &packets[start], sizeof header);
        if (header.length < sizeof header || header.length > size - start) return;
        if (client->OnPacket) client->OnPacket(client, &packets[start], header.length);
        if (client->generation() != connection) return;
    }
}

} // namespace Hollowmere
