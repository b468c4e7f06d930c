#pragma once

#include <functional>
#include <memory>
#include <sys/types.h>

namespace Iocp::Android {

/** Transfers the bytes of a connection without changes; a secured transport can take the place of
 *  this one.
 *
 *  All functions return the same values as send() and recv(), and never block. Send runs on the
 *  socket thread while Receive runs on the owner's. */
class Transport {
public:
    virtual ~Transport() = default;
    /** Called once after connecting. The connection owns the socket. */
    virtual void Attach(int socket) { socket_ = socket; }
    virtual ssize_t Send(const void* bytes, size_t count);
    virtual ssize_t Receive(void* buffer, size_t room);

protected:
    int socket_ = -1;
};

using TransportMaker = std::function<std::unique_ptr<Transport>()>;

} // namespace Iocp::Android
