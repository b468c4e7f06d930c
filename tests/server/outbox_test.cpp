/*
 * Sends 8 MiB and then a short string through one end of a local socket pair, while the reader
 * lags behind, and checks that the short one arrives right after the long one.
 */
#include "server/outbox.h"

#include <gtest/gtest.h>

#include <sys/socket.h>

using namespace peers;

TEST(Outbox, DeliversAllDataToASlowClient) {
    int ends[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    loopback::Connection server(ends[0]), client(ends[1]);
    client.set_Patience(60);
    Courier courier;
    Outbox outbox(server, courier);
    const std::string much(8 << 20, 'a'), last = "last"; // more than a socket holds
    outbox.Send(much);
    EXPECT_EQ(client.Receive(1), "a"); // sending has begun
    outbox.Send(last);
    // One byte has been read above, so much.size() - 1 of them still precede "last".
    EXPECT_EQ(client.Receive(much.size() - 1 + last.size()).substr(much.size() - 1), last);
}
