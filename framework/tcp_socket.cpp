#include "framework/tcp_socket.h"

#include <cerrno>
#include <netdb.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace PYX {

namespace {
constexpr unsigned kSilenceMilliseconds = 20000;
constexpr int kAtOnce = 1; // sends small requests at once, without waiting for confirmations
} // namespace

bool LookUpHost(const char* host, uint16_t port, sockaddr_in& address) {
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(host, nullptr, &wanted, &found) != 0) return false;
    address = *reinterpret_cast<const sockaddr_in*>(found->ai_addr);
    address.sin_port = htons(port);
    freeaddrinfo(found);
    return true;
}

int ConnectSocket(const sockaddr_in& address, const std::function<bool(int)>& wait) {
    const int made = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (made < 0) return -1;
    setsockopt(made, IPPROTO_TCP, TCP_USER_TIMEOUT, &kSilenceMilliseconds,
               sizeof kSilenceMilliseconds);
    setsockopt(made, IPPROTO_TCP, TCP_NODELAY, &kAtOnce, sizeof kAtOnce);
    int error = 0;
    socklen_t size = sizeof error;
    if (connect(made, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0 ||
        (errno == EINPROGRESS && wait(made) &&
         getsockopt(made, SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0))
        return made;
    close(made);
    return -1;
}

} // namespace PYX
