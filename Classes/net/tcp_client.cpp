#include "Classes/net/tcp_client.h"

#include "Classes/net/socket_thread.h"
#include "Classes/netpkt/net_header.h"

#include <cerrno>
#include <cstring>
#include <utility>

namespace Iocp::Android {

TcpClient::TcpClient() : received_(2 * kMaxPacketLength) {}

TcpClient::~TcpClient() {
    if (thread_) thread_->Stop();
}

bool TcpClient::Connect(const char* host, uint16_t port) {
    host_ = host;
    port_ = port;
    return Reconnect();
}

bool TcpClient::Reconnect() {
    const auto host = host_;
    const uint16_t port = port_;
    _closesocket();
    // The listener may have begun a connection of its own; the one asked for here wins.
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
    receivedCount_ = 0;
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
    if (state_ == Closing) {
        _closesocket();
    } else {
        const uint32_t connection = generation_;
        TakeEvents();
        if (generation_ == connection) {
            if (state_ == Connected) Receive();
            CutPackets();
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
    if (events.ended && generation_ == connection) state_ = Closing;
}

void TcpClient::Receive() {
    const ssize_t count =
        thread_->Receive(&received_[receivedCount_], received_.size() - receivedCount_);
    if (count > 0)
        receivedCount_ += size_t(count);
    else if (count == 0 || (errno != EAGAIN && errno != EINTR))
        state_ = Closing;
}

void TcpClient::CutPackets() {
    const uint32_t connection = generation_;
    size_t start = 0;
    NetHeader header;
    while (receivedCount_ - start >= sizeof header) {
        memcpy(&header, &received_[start], sizeof header);
        if (header.length < sizeof header) {
            // No way to find the next packet in this.
            receivedCount_ = 0;
            return;
        }
        if (header.length > receivedCount_ - start) break;
        Tell(OnPacket, &received_[start], header.length);
        if (generation_ != connection) return;
        start += header.length;
    }
    receivedCount_ -= start;
    memmove(received_.data(), &received_[start], receivedCount_);
}

void TcpClient::Tell(const Listener& listener, void* data, int value) {
    if (listener) listener(this, data, value);
}

} // namespace Iocp::Android
