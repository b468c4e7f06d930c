#pragma once

#include "Classes/netpkt/net_stream.h"
#include "Classes/netpkt/wire.h"

#include <cstdint>

namespace Hollowmere {

/** The body of a message. A record is created on the stack for one send or one dispatch. The same
 *  class can serve both directions and several ids. */
class NetPacket {
public:
    virtual ~NetPacket() = default;

    virtual bool OnRead(NetReadStream& stream) = 0;
    virtual bool OnWrite(NetWriteStream& stream) const = 0;
    /** Reads id and body; false when the body is incomplete. Bytes after the last field are
     *  ignored. */
    virtual bool ReadStream(NetReadStream& stream) {
        id = stream.header().id;
        return OnRead(stream) && !stream.failed();
    }

    /** Scrambles a body that the client sends, or restores it; `counter` is the number of the
     *  packet on its connection. Packets from the server are not scrambled. */
    static void MixEncrypt(uint8_t* body, size_t length, uint8_t counter);

    PacketId id{}; // set in a received packet
};

/** A record that lists its fields once, in wire order, for reading and writing:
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
        // When writing, the fields are only read, so the const_cast is safe.
        const_cast<Record&>(static_cast<const Record&>(*this)).fields(wire);
        return true;
    }
};

/** Returns the whole packet with its header, not scrambled; empty when it would exceed the maximum
 *  length. */
std::vector<uint8_t> PackRecord(PacketId id, const NetPacket& record);

} // namespace Hollowmere
