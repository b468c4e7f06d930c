#pragma once

#include "framework/at_work.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdint>
#include <functional>
#include <list>
#include <string>
#include <string_view>
#include <system_error>
#include <thread>

/** Servers on the loopback address, for tests and for local play. */
namespace loopback {

/** A connected client. Reading and writing block until the server ends. */
class Connection {
public:
    explicit Connection(int socket) : socket_(socket) {}
    Connection(const Connection&) = delete;
    ~Connection() { close(socket_); }

    bool Send(std::string_view bytes) {
        while (!bytes.empty()) {
            const ssize_t sent = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (sent < 0) return false;
            bytes.remove_prefix(size_t(sent));
        }
        return true;
    }
    /** Sends as much as possible without waiting for the client. */
    size_t SendSome(std::string_view bytes) {
        const ssize_t sent = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
        return sent > 0 ? size_t(sent) : 0;
    }
    /** A client that sends nothing for that time is treated as disconnected. */
    void set_Patience(time_t seconds) { patience_ = int(seconds * 1000); }
    /** Reads exactly that number of bytes; fewer at the end of the connection. */
    std::string Receive(size_t count) {
        std::string bytes(count, 0);
        size_t received = 0;
        while (received < count && !over_) {
            // Reads first and waits only if there is no data, because waiting is much slower.
            const ssize_t more = recv(socket_, &bytes[received], count - received, MSG_DONTWAIT);
            if (more > 0) {
                received += size_t(more);
                continue;
            }
            pollfd polled[] = {{socket_, POLLIN, 0}};
            if (more == 0 || errno != EAGAIN || PYX::PollAtRest(polled, patience_) == 0) break;
        }
        bytes.resize(received);
        return bytes;
    }
    /** Reads up to and including the mark; less at the end of the connection or above the limit. */
    std::string ReceiveUntil(std::string_view mark) {
        constexpr size_t kMost = 1 << 16;
        std::string bytes;
        while (!bytes.ends_with(mark) && bytes.size() < kMost) {
            const std::string next = Receive(1);
            if (next.empty()) break;
            // Takes the available bytes in one call, up to the next possible end of the mark.
            char seen[4096];
            const ssize_t count = recv(socket_, seen, sizeof seen, MSG_PEEK | MSG_DONTWAIT);
            const std::string_view ahead(seen, size_t(std::max<ssize_t>(count, 0)));
            bytes += next;
            if (!bytes.ends_with(mark))
                bytes += Receive(std::min(ahead.find(mark.back()), ahead.size()));
        }
        return bytes;
    }
    /** With SHUT_RDWR, received data that was not read yet is lost. */
    void Shutdown(int how = SHUT_RDWR) {
        over_ = how == SHUT_RDWR;
        shutdown(socket_, how);
    }
    /** The client's IPv4 address. */
    uint32_t place() const {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getpeername(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohl(address.sin_addr.s_addr);
    }

private:
    const int socket_;
    int patience_ = -1; // milliseconds; -1: for ever
    std::atomic<bool> over_ = false;
};

/** A new socket bound to a port of the loopback address, or -1. Port 0 chooses a free one. */
inline int BindTo(uint16_t& port) {
    const int bound = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(bound, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    auto* general = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(bound, general, size) != 0 || getsockname(bound, general, &size) != 0) {
        close(bound);
        return -1;
    }
    port = ntohs(address.sin_port);
    return bound;
}

/** A reserved port, which the system gives to no other program. It refuses connections until a
 *  server listens on it. */
class ReservedPort {
public:
    /** Port 0 chooses a free one. */
    explicit ReservedPort(uint16_t port = 0) : port_(port), socket_(BindTo(port_)) {}
    ReservedPort(const ReservedPort&) = delete;
    ~ReservedPort() { close(socket_); }
    /** Returns 0 when the port was not available. */
    uint16_t number() const { return socket_ < 0 ? 0 : port_; }

private:
    uint16_t port_;
    const int socket_;
};

/** Accepts clients, and serves each on a thread of its own until the function returns. */
class Server {
public:
    using Serve = std::function<void(Connection&)>;

    /** Port 0 chooses a free one. */
    explicit Server(Serve serve, uint16_t port = 0)
        : serve_(std::move(serve)), socket_(BindTo(port)) {
        if (listen(socket_, 128) != 0) return;
        port_ = port;
        accepting_ = std::thread([this, work = PYX::AtWork()] { Accept(); });
    }
    Server(const Server&) = delete;
    ~Server() {
        ending_ = true;
        shutdown(socket_, SHUT_RDWR);
        if (accepting_.joinable()) accepting_.join();
        for (Client& client : clients_) client.connection.Shutdown();
        for (Client& client : clients_) client.thread.join();
        close(socket_);
    }

    /** Returns 0 when the port was not available. */
    uint16_t port() const { return port_; }

private:
    struct Client {
        explicit Client(int socket) : connection(socket) {}
        Connection connection;
        std::atomic<bool> done = false;
        std::thread thread;
    };

    /** Keeps running when no further client can be accepted, because others will disconnect. */
    void Accept() {
        constexpr auto kPause = std::chrono::milliseconds(20);
        while (!ending_) {
            pollfd polled[] = {{socket_, POLLIN, 0}};
            PYX::PollAtRest(polled, -1);
            const int socket = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
            clients_.remove_if([](Client& client) {
                const bool done = client.done;
                if (done) client.thread.join();
                return done;
            });
            if (socket < 0) {
                std::this_thread::sleep_for(kPause);
                continue;
            }
            const int atOnce = 1; // sends small packets at once, without waiting for confirmations
            setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
            const timeval patience{10, 0}; // limit for a client that does not read
            setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
            Begin(clients_.emplace_back(socket));
        }
    }

    void Begin(Client& client) {
        try {
            client.thread = std::thread([this, &client, work = PYX::AtWork()] {
                serve_(client.connection);
                client.connection.Shutdown();
                client.done = true;
            });
        } catch (const std::system_error&) { // no further thread can be created
            clients_.pop_back();
        }
    }

    const Serve serve_;
    const int socket_;
    uint16_t port_ = 0;
    std::atomic<bool> ending_ = false;
    std::thread accepting_;
    std::list<Client> clients_;
};

} // namespace loopback
