#include "Classes/net/transport.h"

#include <sys/socket.h>

namespace Iocp::Android {

ssize_t Transport::Send(const void* bytes, size_t count) {
    // MSG_NOSIGNAL: a closed connection must be an error, not a signal that ends the program.
    return send(socket_, bytes, count, MSG_NOSIGNAL);
}

ssize_t Transport::Receive(void* buffer, size_t room) {
    return recv(socket_, buffer, room, 0);
}

} // namespace Iocp::Android
