/*
 * Stands in for a server in tests that only ask which packets were sent: its handler reads each
 * header, notes the name and skips the body. The text is shared between that handler and the test,
 * so every access takes the mutex, and heard() returns a copy.
 */
#pragma once

#include "Classes/netpkt/net_header.h"
#include "server/loopback.h"

#include <cstring>
#include <mutex>
#include <string>

/** Accepts connections and records the names of the received packets, with "|" for each
 *  connection. */
class Ear {
public:
    uint16_t port() const { return server_.port(); }
    std::string heard() {
        const std::lock_guard lock(mutex_);
        return heard_;
    }
    void forget() {
        const std::lock_guard lock(mutex_);
        heard_.clear();
    }

private:
    void write(const std::string& text) {
        const std::lock_guard lock(mutex_);
        heard_ += text;
    }

    std::mutex mutex_;
    std::string heard_;
    /* Declared last, so that the mutex and the text exist before a connection can use them and
       outlive the server. */
    loopback::Server server_{[this](loopback::Connection& connection) {
        write("|");
        Iocp::NetHeader header;
        /* A result shorter than a header ends the loop and with it the connection's part of the
           text. */
        for (std::string bytes; (bytes = connection.Receive(sizeof header)).size() == sizeof header;
             connection.Receive(header.length - sizeof header)) {
            memcpy(&header, bytes.data(), sizeof header);
            write(NameOf(header.id) + " ");
        }
    }};
};
