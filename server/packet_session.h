#pragma once

#include "Classes/netpkt/net_packet.h"
#include "server/outbox.h"
#include "server/script.h"

namespace peers {

using Hollowmere::NetPacket;
using Hollowmere::NetReadStream;
using Hollowmere::PacketId;

/** The server's end of a connection: reads requests, applies the script's faults, and answers. */
class PacketSession {
public:
    PacketSession(loopback::Connection& connection, Courier& courier, Script& script,
                  bool scrambled)
        : connection_(connection), outbox_(connection, courier), script_(script),
          scrambled_(scrambled) {}
    virtual ~PacketSession() = default;

    /** Runs until the client leaves or is disconnected. */
    void Run();
    /** Any thread may call it. Does not wait for the client. */
    void Send(PacketId id, const NetPacket& record);

protected:
    virtual void Answer(PacketId id, NetReadStream& stream) = 0;
    virtual void Refuse(PacketId id, const std::string& reason) = 0;
    /** Disconnects the client after all data was sent. */
    void End() { outbox_.Finish(); }

private:
    /** Returns false when no answer must be sent. */
    bool Obey(const Fault& fault, PacketId id);

    loopback::Connection& connection_;
    Outbox outbox_;
    Script& script_;
    const bool scrambled_;
    uint8_t counter_ = 0;
    std::mutex sending_;
    std::optional<size_t> cut_; // number of bytes that may still be sent
};

} // namespace peers
