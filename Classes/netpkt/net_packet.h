#pragma once

#include "Classes/netpkt/net_stream.h"
#include "Classes/netpkt/wire.h"

#include <cstdint>

namespace Hollowmere {

/** The body of one message. Records live on the stack for one send or one dispatch, and the same
 *  class serves both directions and several ids. */
class NetPacket {
public:
    virtual ~NetPacket() = default;

    virtual bool OnRead(NetReadStream& stream) = 0;
    virtual bool OnWrite(NetWriteStream& stream) const = 0;
    /** Takes over id and body; false when the body is cut off. Bytes behind the last field do not
     *  matter. */
    virtual bool ReadStream(NetReadStream& stream) {
        id = stream.header().id;
        return OnRead(stream) && !stream.failed();
    }

    /** Changes a body that the client sends, or changes it back; `counter` is the number of the
     *  packet on its connection. Packets from the server are not scrambled. */
    static void MixEncrypt(uint8_t* body, size_t length, uint8_t counter);

    PacketId id{}; // of a received packet
};

/** A record that tells its fields once, in wire order, for reading and writing:
 *
 *      struct NetPacket_Example : NetRecord<NetPacket_Example> {
 *          XString name;
 *          int32_t x = 0, y = 0;
 *          WIRE_ORDER(name, zigzag(x, y))
 *      };
 */
template <class Record>
class NetRecord : public NetPacket {
public:
    bool OnRead(NetReadStream& stream) override {
        Wire wire(stream);
        static_cast<Record*>(this)->fields(wire);
        return !stream.failed();
    }
    bool OnWrite(NetWriteStream& stream) const override {
        Wire wire(stream);
        // Towards a write stream the fields are only looked at.
        const_cast<Record&>(static_cast<const Record&>(*this)).fields(wire);
        return true;
    }
};

/** The whole packet, header first, not scrambled; empty when it would be longer than a packet can
 *  be. */
std::vector<uint8_t> PackRecord(PacketId id, const NetPacket& record);

} // namespace Hollowmere
