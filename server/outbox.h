#pragma once

#include "framework/at_work.h"
#include "server/loopback.h"

#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace peers {

class Outbox;

/** Sends what lies in the outboxes of all clients, on a thread of its own: hundreds of messages for
 *  each request cost those who write them no call to the system, and many leave in one. */
class Courier {
public:
    Courier();
    Courier(const Courier&) = delete;

private:
    friend class Outbox;

    void add(Outbox& outbox);
    void remove(Outbox& outbox);
    /** There is something to send. */
    void call();
    void run(const std::stop_token& stop);
    /** False when another round is needed. */
    bool goRound();

    std::mutex roundMutex_; // guards the list
    std::vector<Outbox*> outboxes_;
    std::mutex callMutex_; // guards the call
    std::condition_variable_any wake_;
    std::optional<PYX::AtWork> called_; // until all has been sent that can be
    std::jthread thread_;
};

/** What one client still has to get. Nobody who sends waits for it to read. Any thread may call. */
class Outbox {
public:
    Outbox(loopback::Connection& connection, Courier& courier);
    Outbox(const Outbox&) = delete;
    /** What is left is lost. */
    ~Outbox();

    /** Ends the connection to a client that lets too much pile up. */
    void Send(std::string_view bytes);
    /** Ends the connection when all has been sent. */
    void Finish();

private:
    friend class Courier;

    /** False when some is left. */
    bool deliver();

    loopback::Connection& connection_;
    Courier& courier_;
    std::string leaving_; // only for the courier
    std::mutex mutex_;    // guards all that follows
    std::string waiting_;
    bool finishing_ = false;
};

} // namespace peers
