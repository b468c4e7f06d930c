/*
 * Runs a connection on a thread of its own: it resolves the host, connects, then sends whatever
 * Queue has collected until Stop is called or sending fails. The mutex guards the queue and the
 * events, which the owner fetches with TakeEvents. The wakeup interrupts the thread's waiting when
 * there are new bytes or a stop.
 */
#include "Classes/socket_thread.h"

#include "Classes/thread.h"

#include <cerrno>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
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
    Hollowmere::Thread thread;
    // The thread holds a shared pointer to the object, so the destructor can't close the socket
    // while the loop runs. The object must therefore be owned by a shared_ptr.
    return thread.Start([self = shared_from_this()] { self->_socketthread(); });
}

void SocketThread::Stop() {
    // The flag must be set before the signal, as the woken thread clears the signal and then reads
    // the flag.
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
    // Taking the events resets them, so each is reported once.
    return std::exchange(events_, {});
}

void SocketThread::_socketthread() {
    const bool connected = ConnectToHost();
    {
        const std::lock_guard lock(mutex_);
        events_.connected = connected;
    }
    if (!connected) return;

    // Two buffers change places, so that steady sending allocates nothing.
    std::vector<uint8_t> sending;
    do {
        sending.clear();
        // The lock ends with the loop's body, before the condition is evaluated, so Queue isn't
        // blocked during sending or waiting.
        const std::lock_guard lock(mutex_);
        sending.swap(queue_);
    } while (sending.empty() ? WaitFor(0) : SendAll(sending));

    const std::lock_guard lock(mutex_);
    events_.ended = true;
}

bool SocketThread::ConnectToHost() {
    if (!wakeup_) return false;
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(host_, nullptr, &wanted, &found) != 0) return false;
    sockaddr_in address = *reinterpret_cast<const sockaddr_in*>(found->ai_addr);
    address.sin_port = htons(port_);
    freeaddrinfo(found);

    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // Stop may have been called while the name was being resolved, which can take long.
    if (stop_ || socket_ < 0) return false;
    if (connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0) {
        if (errno != EINPROGRESS || !WaitFor(POLLOUT)) return false;
        // A writable socket only shows that the attempt is over; SO_ERROR tells whether it
        // succeeded.
        int error = 0;
        socklen_t size = sizeof error;
        getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size);
        if (error != 0) return false;
    }
    transport_->Attach(socket_);
    return true;
}

bool SocketThread::SendAll(const std::vector<uint8_t>& bytes) {
    size_t sent = 0;
    while (sent < bytes.size()) {
        const ssize_t count = transport_->Send(&bytes[sent], bytes.size() - sent);
        // A send may accept only part of the bytes, and the next one continues behind them. A full
        // socket buffer means waiting, an interrupted call is simply repeated, and other errors
        // end the connection.
        if (count >= 0)
            sent += size_t(count);
        else if (errno == EAGAIN ? !WaitFor(POLLOUT) : errno != EINTR)
            return false;
    }
    return true;
}

bool SocketThread::WaitFor(short events) {
    while (true) {
        const int socket = events ? socket_ : -1;
        if (wakeup_.Wait(socket, events) == PYX::Wakeup::Ready) return true;
        // A signal from Queue may be cleared here while SendAll waits for the socket. Its bytes
        // aren't forgotten, because the loop looks at the queue again before it next waits without
        // a socket.
        wakeup_.Clear();
        if (stop_) return false;
        if (!events) return true;
    }
}

} // namespace Iocp::Android
