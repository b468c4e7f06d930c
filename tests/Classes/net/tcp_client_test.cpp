#include "Classes/net/tcp_client.h"
#include "server/loopback.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <optional>

using namespace std::chrono_literals;

namespace {

size_t EntriesOf(const char* folder) {
    return size_t(std::distance(std::filesystem::directory_iterator(folder), {}));
}

TEST(TcpClient, ClosesAllSocketsAndThreads) {
    const size_t descriptors = EntriesOf("/proc/self/fd");
    const size_t threads = EntriesOf("/proc/self/task");
    Iocp::Android::TcpClient client;
    std::optional<loopback::Server> server([](loopback::Connection&) {});
    for (int i = 0; i < 2000; ++i) {
        client.Connect("127.0.0.1", server->port());
        // Some are closed while they connect, some after the connection was reported, some by the
        // peer.
        for (int frame = 0; frame < i % 4 * 10; ++frame) client.Update();
        if (i % 2) client.Close();
    }
    client.Close();
    server.reset();
    const auto end = std::chrono::steady_clock::now() + 60s;
    while (EntriesOf("/proc/self/task") > threads && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(1ms);
    EXPECT_EQ(EntriesOf("/proc/self/task"), threads);
    EXPECT_EQ(EntriesOf("/proc/self/fd"), descriptors);
}

} // namespace
