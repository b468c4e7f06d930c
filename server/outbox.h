#pragma once

#include "server/loopback.h"

#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

namespace peers {

/** What one client still has to get. Nobody who sends waits for it to read: what it does not take
 * at once is kept, and sent by a thread that only such clients have. Any thread may call. */
class Outbox {
public:
    explicit Outbox(loopback::Connection& connection) : connection_(connection) {}
    Outbox(const Outbox&) = delete;
    /** What is left is lost. */
    ~Outbox();

    /** Ends the connection to a client that lets too much pile up. */
    void Send(std::string_view bytes);
    /** Ends the connection when all has been sent. */
    void Finish();

private:
    void SendRest(const std::stop_token& stop);
    void End();

    loopback::Connection& connection_;
    std::mutex mutex_; // guards all that follows
    std::condition_variable_any wake_;
    std::string rest_;
    bool sending_ = false; // the thread has some of it
    bool finishing_ = false, ended_ = false;
    std::jthread thread_;
};

} // namespace peers
