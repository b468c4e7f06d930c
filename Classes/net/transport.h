#pragma once

#include <functional>
#include <memory>
#include <sys/types.h>

namespace Iocp::Android {

/** Moves the bytes of a connection. This one sends them as they are; a secured one can take its
 *  place.
 *
 * All calls answer as send() and recv() do and never block. Send runs on the socket thread while
 * Receive runs on the owner's. */
class Transport {
public:
    virtual ~Transport() = default;
    /** Once, after the connection was made. The socket belongs to the connection. */
    virtual void Attach(int socket) { socket_ = socket; }
    virtual ssize_t Send(const void* bytes, size_t count);
    virtual ssize_t Receive(void* buffer, size_t room);

protected:
    int socket_ = -1;
};

using TransportMaker = std::function<std::unique_ptr<Transport>()>;

} // namespace Iocp::Android
