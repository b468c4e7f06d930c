#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/net_stream.h"

#include <zlib.h>

namespace Hollowmere {

/** Contains several compressed packets. They are handled like all others, in their order. */
void ProcessPacket_MergedPacket(TcpClient* client, NetReadStream& stream) {
    std::vector<uint8_t> packets(stream.ReadRaw<uint16_t>());
    const std::string_view compressed = stream.ReadRest();
    uLongf size = packets.size();
    if (uncompress(packets.data(), &size, reinterpret_cast<const Bytef*>(compressed.data()),
                   compressed.size()) != Z_OK)
        return;
    packets.resize(size);
    client->InsertPackets(std::move(packets));
}

} // namespace Hollowmere
