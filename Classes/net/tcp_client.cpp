/*
 * Cuts the received bytes into packets and hands them to the owner's delegates, while a
 * SocketThread connects and sends. Update drives it: take the thread's events, receive, deliver
 * the complete packets, and close in a later call. A delegate may close or reconnect in the
 * middle, so generation_ shows whether the work at hand still concerns the current connection. A
 * delegate must not destroy the client, because Update still writes to it afterwards.
 */
#include "Classes/net/tcp_client.h"

#include "Classes/net/socket_thread.h"
#include "Classes/netpkt/net_header.h"

#include <cerrno>
#include <cstring>
#include <utility>

namespace Iocp::Android {

namespace {
constexpr size_t kDeepestPacket = 4;
// A small packet can unpack to very many; without this limit the game would freeze.
constexpr size_t kMostUnpacked = 1 << 20;
} // namespace

TcpClient::TcpClient() : received_(std::make_shared<Stream>()) {
    // Room for a whole packet behind an incomplete one.
    received_->bytes.resize(2 * kMaxPacketLength);
}

TcpClient::~TcpClient() {
    if (thread_) thread_->Stop();
}

bool TcpClient::Connect(const char* host, uint16_t port) {
    host_ = host;
    port_ = port;
    return Reconnect();
}

bool TcpClient::Reconnect() {
    // Copied first, because _closesocket may call a listener that connects elsewhere and changes
    // both.
    const auto host = host_;
    const uint16_t port = port_;
    _closesocket();
    // The listener may have started another connection; the one requested here replaces it.
    if (thread_) thread_->Stop();
    host_ = host;
    port_ = port;
    thread_ = std::make_shared<SocketThread>(
        host, port, makeTransport_ ? makeTransport_() : std::make_unique<Transport>());
    ++generation_;
    state_ = thread_->Start() ? Connecting : Idle;
    return state_ == Connecting;
}

void TcpClient::Close() {
    _closesocket();
}

void TcpClient::_closesocket() {
    if (thread_) thread_->Stop();
    thread_.reset();
    ++generation_;
    sendCounter_ = 0;
    sendingEnded_ = holding_ = false;
    received_->start = received_->end = 0;
    inserted_.clear();
    // Everything is reset before OnClosed is called, so the listener can start a new connection
    // there. With state_ already Idle, a nested Close reports nothing.
    const bool wasConnected = std::exchange(wasConnected_, false);
    if (std::exchange(state_, Idle) != Idle) Tell(OnClosed, nullptr, wasConnected);
}

bool TcpClient::SendBuffer(const void* bytes, int length) {
    if (state_ != Connected || length < 0 || length > kMaxPacketLength) return false;
    thread_->Queue(bytes, size_t(length));
    return true;
}

bool TcpClient::Update() {
    if (inUpdate_ || state_ == Idle) return false;
    inUpdate_ = true;
    // Closing waits for the next Update, and longer while packets are held back, so that what was
    // received is delivered first.
    if (state_ == Closing && !holding_) {
        _closesocket();
    } else {
        const uint32_t connection = generation_;
        TakeEvents();
        if (generation_ == connection) {
            if (state_ == Connected) Receive();
            TellPackets();
        }
    }
    inUpdate_ = false;
    return true;
}

void TcpClient::TakeEvents() {
    const SocketThread::Events events = thread_->TakeEvents();
    const uint32_t connection = generation_;
    if (events.connected) {
        wasConnected_ = *events.connected;
        state_ = wasConnected_ ? Connected : Closing;
        Tell(OnConnected, nullptr, wasConnected_);
    }
    // The events came from the thread as it was before OnConnected; if the listener reconnected,
    // they don't concern the new connection.
    if (events.ended && generation_ == connection) sendingEnded_ = true;
}

void TcpClient::Receive() {
    Stream& stream = *received_;
    // A read with no room would return 0 and look like the end of the connection.
    if (stream.end == stream.bytes.size()) return; // all packets are being held back
    const ssize_t count =
        thread_->Receive(&stream.bytes[stream.end], stream.bytes.size() - stream.end);
    if (count > 0)
        stream.end += size_t(count);
    else if (count == 0 || (errno != EAGAIN && errno != EINTR) || sendingEnded_)
        state_ = Closing; // after the last packets were read
}

bool TcpClient::InsertPackets(std::vector<uint8_t> packets) {
    const size_t end = packets.size();
    if (inserted_.size() == kDeepestPacket || unpacked_ + end > kMostUnpacked) return false;
    unpacked_ += end;
    inserted_.push_back(std::make_shared<Stream>(Stream{std::move(packets), 0, end}));
    return true;
}

std::span<uint8_t> TcpClient::Stream::First() {
    NetHeader header;
    if (end - start < sizeof header) return {};
    memcpy(&header, &bytes[start], sizeof header);
    if (header.length < sizeof header) end = start; // invalid: the next packet can't be found
    if (header.length > end - start) return {};
    return {&bytes[start], header.length};
}

std::shared_ptr<TcpClient::Stream> TcpClient::NextStream() {
    while (!inserted_.empty()) {
        if (!inserted_.back()->First().empty()) return inserted_.back();
        // An incomplete rest is dropped too: no more bytes can reach an inserted stream.
        inserted_.pop_back();
    }
    return received_->First().empty() ? nullptr : received_;
}

void TcpClient::TellPackets() {
    const uint32_t connection = generation_;
    holding_ = false;
    while (const std::shared_ptr<Stream> stream = NextStream()) {
        if (HoldsPackets && HoldsPackets()) {
            holding_ = true;
            break;
        }
        const std::span<uint8_t> packet = stream->First();
        // Skipped before the call, so that the loop goes on behind this packet. Packets that the
        // listener inserts come first, from the back of inserted_.
        stream->start += packet.size();
        // A packet from the network starts a new count for InsertPackets.
        if (stream == received_) unpacked_ = 0;
        Tell(OnPacket, packet.data(), int(packet.size()));
        if (generation_ != connection) return;
    }
    Stream& stream = *received_;
    // Moves an incomplete or held rest to the front: with start 300 and end 350, 50 bytes go to 0
    // and end becomes 50.
    memmove(stream.bytes.data(), stream.bytes.data() + stream.start, stream.end - stream.start);
    stream.end -= std::exchange(stream.start, 0);
}

void TcpClient::Tell(const Listener& listener, void* data, int value) {
    if (listener) listener(this, data, value);
}

} // namespace Iocp::Android
