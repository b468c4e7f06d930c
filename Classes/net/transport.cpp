#include "Classes/net/transport.h"

#include <sys/socket.h>

namespace Iocp::Android {

ssize_t Transport::Send(const void* bytes, size_t count) {
    // A peer that is gone is an error like others, not a signal that ends the program.
    return send(socket_, bytes, count, MSG_NOSIGNAL);
}

ssize_t Transport::Receive(void* buffer, size_t room) {
    return recv(socket_, buffer, room, 0);
}

} // namespace Iocp::Android
