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

/** One TCP connection that delivers whole packets.
 *
 * Everything public belongs to the owner's thread and never blocks. A thread of its own connects
 * and sends; Update, called once a frame, receives and calls the delegates. A delegate may close or
 * reconnect the client. A failed attempt is told as connected(0) and, one Update later, closed(0).
 */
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
    /** False unless connected, and for more bytes than a packet can have. */
    bool SendBuffer(const void* bytes, int length);
    /** False when there was nothing to do. */
    bool Update();

    State get_State() const { return state_; }
    /** Changes whenever a connection begins or ends: who calls out compares it afterwards. */
    uint32_t generation() const { return generation_; }
    /** The number of the next packet on this connection, modulo 256. */
    uint8_t NextSendCounter() { return sendCounter_++; }
    void set_TransportMaker(TransportMaker maker) { makeTransport_ = std::move(maker); }

    Listener OnConnected; // (client, null, 1 or 0 for a failed attempt)
    Listener OnClosed;    // (client, null, whether the connection had been established)
    Listener OnPacket;    // (client, first byte of the header, length with header)
    /** Asked before each packet: while it answers true, packets wait for a later Update, and the
     * end of the connection waits for them. */
    PYX::Delegate<bool()> HoldsPackets;

    /** For who unpacks a packet: these come next, before what was received after it. Refused when
     *  they lie too deep in one another, or when there are too many in one received packet. */
    bool InsertPackets(std::vector<uint8_t> packets);
    /** Tells the packets that are there. Update does this. */
    void TellPackets();

private:
    /** Packets one after the other; the last one may be incomplete. */
    struct Stream {
        std::vector<uint8_t> bytes;
        size_t start = 0, end = 0;

        /** Empty when there is none that is whole. */
        std::span<uint8_t> First();
    };
    /** The packets that come next, or null when all were told. */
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
    std::vector<std::shared_ptr<Stream>> inserted_; // the last one lies in the one before it
    size_t unpacked_ = 0;                           // bytes, from the last packet of received_
};

} // namespace Iocp::Android
