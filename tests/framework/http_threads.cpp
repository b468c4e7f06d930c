/*
 * Closes a connection from a second thread while the first is blocked in a download from a local
 * server. The server stalls after nothing, after half a header, or after four of nine body bytes.
 * In each case the download must fail within four seconds of the close.
 */
#include "framework/http_connect.h"
#include "server/loopback.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The state of the download when another thread ends it.
TEST(HttpOnThreads, EndsAtOnceWhenItIsClosed) {
    const TemporaryFolder folder;
    const std::string answers[] = {
        "",
        "HTTP/1.1 200 OK\r\nContent-",
        "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\npart",
    };
    for (const std::string& answer : answers) {
        std::atomic<bool> answered = false;
        loopback::Server server([&](loopback::Connection& connection) {
            connection.ReceiveUntil("\n\n");
            connection.Send(answer);
            answered = true;
            connection.Receive(1);
        });
        HttpConnect connection;
        std::chrono::steady_clock::time_point closed;
        std::thread closer([&] {
            while (!answered) std::this_thread::sleep_for(1ms);
            // Gives the download time to take in the partial answer and wait for more.
            std::this_thread::sleep_for(10ms);
            closed = std::chrono::steady_clock::now();
            EXPECT_EQ(connection.Close(), 0);
        });
        const std::string url = "http://127.0.0.1:" + std::to_string(server.port()) + "/f";
        EXPECT_FALSE(connection.GetFile(url.c_str(), (folder / "f").c_str(), 0));
        const auto end = std::chrono::steady_clock::now();
        // Joining first makes it legal to read the time, which the other thread writes without a
        // lock.
        closer.join();
        EXPECT_LT(end - closed, 4s);
    }
}

} // namespace
