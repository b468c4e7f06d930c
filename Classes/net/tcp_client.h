#pragma once

#include "Classes/net/thread.h"
#include "Classes/net/transport.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Iocp::Android {

class SocketThread;

/** A TCP connection that delivers whole packets.
 *
 *  All public functions belong to the owner's thread and never block. A separate thread connects
 *  and sends; Update, called once a frame, receives and calls the delegates. A delegate may close
 *  or reconnect the client. A failed attempt is reported as connected(0) and, one Update later,
 *  closed(0). */
class TcpClient {
public:
    enum State { Idle, Connecting, Connected, Closing };
    using Listener = PYX::Delegate<void(TcpClient*, void*, int)>;

    TcpClient();
    TcpClient(const TcpClient&) = delete;
    TcpClient& operator=(const TcpClient&) = delete;
    /** Calls no delegate. */
    ~TcpClient();

    bool Connect(const char* host, uint16_t port);
    bool Reconnect();
    void Close();
    /** Returns false when not connected, and for more bytes than a packet can have. */
    bool SendBuffer(const void* bytes, int length);
    /** Returns false when there was nothing to do. */
    bool Update();

    State get_State() const { return state_; }
    /** Changes whenever a connection begins or ends: compare it after calling a delegate. */
    uint32_t generation() const { return generation_; }
    /** The number of the next packet on this connection, modulo 256. */
    uint8_t NextSendCounter() { return sendCounter_++; }
    void set_TransportMaker(TransportMaker maker) { makeTransport_ = std::move(maker); }

    Listener OnConnected; // (client, null, 1 or 0 for a failed attempt)
    Listener OnClosed;    // (client, null, whether the connection had been established)
    Listener OnPacket;    // (client, first byte of the header, length with header)
    /** Called before each packet. While it returns true, packets wait for a later Update; the end
     *  of the connection is reported after them. */
    PYX::Delegate<bool()> HoldsPackets;

    /** Inserts packets that were unpacked from a received one, before all later data. Fails when
     *  they are nested too deeply, or when one received packet contains too many. */
    bool InsertPackets(std::vector<uint8_t> packets);
    /** Delivers the complete packets. Update calls this. */
    void TellPackets();

private:
    /** A buffer with successive packets; the last one may be incomplete. */
    struct Stream {
        std::vector<uint8_t> bytes;
        size_t start = 0, end = 0;

        /** The first packet; empty when none is complete. */
        std::span<uint8_t> First();
    };
    /** The stream with the next packet, or null when all were delivered. */
    std::shared_ptr<Stream> NextStream();
    void _closesocket();
    void TakeEvents();
    void Receive();
    void Tell(const Listener& listener, void* data, int value);

    pyx_singlebyte::XString host_;
    uint16_t port_ = 0;
    State state_ = Idle;
    bool inUpdate_ = false;
    bool wasConnected_ = false;
    uint8_t sendCounter_ = 0;
    uint32_t generation_ = 0;
    TransportMaker makeTransport_;
    std::shared_ptr<SocketThread> thread_;
    bool sendingEnded_ = false;
    bool holding_ = false;
    // Shared, because a listener may close the client while it still reads a packet.
    std::shared_ptr<Stream> received_;
    std::vector<std::shared_ptr<Stream>> inserted_; // the innermost packets are last
    size_t unpacked_ = 0;                           // bytes from the last packet of received_
};

} // namespace Iocp::Android
