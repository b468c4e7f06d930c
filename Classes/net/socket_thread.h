#pragma once

#include "Classes/net/transport.h"
#include "framework/wakeup.h"
#include "framework/xstring.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

namespace Iocp::Android {

/** An attempt to connect and, when it succeeds, the sending half of the connection.
 *
 *  Owner and thread share the object; the last of them closes the socket. So the owner can release
 *  it at any time without waiting, even during a name lookup, which can't be interrupted. */
class SocketThread : public std::enable_shared_from_this<SocketThread> {
public:
    struct Events {
        std::optional<bool> connected; // the result of the attempt
        bool ended = false;            // the connection can't send any more
    };

    SocketThread(const pyx_singlebyte::XString& host, uint16_t port,
                 std::unique_ptr<Transport> transport);
    ~SocketThread();

    bool Start();
    void Stop();
    void Queue(const void* bytes, size_t count);
    /** Returns the events since the last call. */
    Events TakeEvents();
    /** Call it only after the attempt has succeeded. */
    ssize_t Receive(void* buffer, size_t room) { return transport_->Receive(buffer, room); }

private:
    void _socketthread();
    bool ConnectToHost();
    bool SendAll(const std::vector<uint8_t>& bytes);
    /** Waits until the socket is ready or, for -1, until data is queued. False: stop. */
    bool WaitFor(int socket, short events);

    const pyx_singlebyte::XString host_;
    const uint16_t port_;
    const std::unique_ptr<Transport> transport_;
    PYX::Wakeup wakeup_;
    std::atomic<bool> stop_ = false;
    int socket_ = -1; // used only by the thread while it runs

    std::mutex mutex_; // guards the members below
    std::vector<uint8_t> queue_;
    Events events_;
};

} // namespace Iocp::Android
