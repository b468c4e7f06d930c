/*
 * Connects a TCP socket and then sends queued bytes on a thread of its own, which sleeps in
 * WaitFor when there is nothing to send. Queue and Stop first store what they have to say and then
 * signal the thread; results go back through events_, which the owner collects with TakeEvents.
 */
#include "Classes/net/socket_thread.h"

#include "Classes/net/thread.h"
#include "framework/tcp_socket.h"

#include <cerrno>
#include <poll.h>
#include <unistd.h>
#include <utility>

namespace Iocp::Android {

SocketThread::SocketThread(const pyx_singlebyte::XString& host, uint16_t port,
                           std::unique_ptr<Transport> transport)
    : host_(host), port_(port), transport_(std::move(transport)) {}

SocketThread::~SocketThread() {
    if (socket_ >= 0) close(socket_);
}

bool SocketThread::Start() {
    // The local Thread detaches when it goes out of scope; the captured self keeps this object
    // alive while _socketthread runs. The object must already belong to a shared_ptr.
    Hollowmere::Thread thread;
    return thread.Start([self = shared_from_this()] { self->_socketthread(); });
}

void SocketThread::Stop() {
    stop_ = true;
    wakeup_.Signal();
}

void SocketThread::Queue(const void* bytes, size_t count) {
    {
        const auto* first = static_cast<const uint8_t*>(bytes);
        const std::lock_guard lock(mutex_);
        queue_.insert(queue_.end(), first, first + count);
    }
    wakeup_.Signal();
}

SocketThread::Events SocketThread::TakeEvents() {
    const std::lock_guard lock(mutex_);
    return std::exchange(events_, {});
}

void SocketThread::_socketthread() {
    const bool connected = ConnectToHost();
    {
        const std::lock_guard lock(mutex_);
        events_.connected = connected;
    }
    if (!connected) return;

    // Two buffers are swapped, so that steady sending allocates no memory.
    std::vector<uint8_t> sending;
    // The lock ends with the loop body, before the condition sends or waits, so Queue isn't
    // blocked meanwhile.
    do {
        sending.clear();
        const std::lock_guard lock(mutex_);
        sending.swap(queue_);
    } while (sending.empty() ? WaitFor(-1, 0) : SendAll(sending));

    const std::lock_guard lock(mutex_);
    events_.ended = true;
}

bool SocketThread::ConnectToHost() {
    sockaddr_in address;
    if (!wakeup_ || !PYX::LookUpHost(host_, port_, address) || stop_) return false;
    socket_ = PYX::ConnectSocket(address, [this](int socket) { return WaitFor(socket, POLLOUT); });
    if (socket_ < 0) return false;
    // Attached before the result is published, since the owner may call Receive as soon as it sees
    // it.
    transport_->Attach(socket_);
    return true;
}

bool SocketThread::SendAll(const std::vector<uint8_t>& bytes) {
    size_t sent = 0;
    while (sent < bytes.size()) {
        const ssize_t count = transport_->Send(&bytes[sent], bytes.size() - sent);
        if (count >= 0)
            sent += size_t(count);
        else if (errno == EAGAIN ? !WaitFor(socket_, POLLOUT) : errno != EINTR)
            return false;
    }
    return true;
}

bool SocketThread::WaitFor(int socket, short events) {
    while (true) {
        if (wakeup_.Wait(socket, events) == PYX::Wakeup::Ready) return true;
        // Cleared before stop_ is read: Stop sets the flag first, so a signal cleared here can't
        // hide it. During a wait for a socket, signals from Queue only repeat the wait;
        // _socketthread looks at the queue again before it sleeps.
        wakeup_.Clear();
        if (stop_) return false;
        if (socket < 0) return true;
    }
}

} // namespace Iocp::Android
