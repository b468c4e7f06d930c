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

/** Sends the data of all outboxes on a thread of its own. A request can cause hundreds of messages:
 *  the sender needs no system call for them, and many are sent together. */
class Courier {
public:
    Courier();
    Courier(const Courier&) = delete;

private:
    friend class Outbox;

    void add(Outbox& outbox);
    void remove(Outbox& outbox);
    /** Tells the thread that there is data to send. */
    void call();
    void run(const std::stop_token& stop);
    /** Returns false when another round is needed. */
    bool goRound();

    std::mutex roundMutex_; // guards the list
    std::vector<Outbox*> outboxes_;
    std::mutex callMutex_; // guards the call
    std::condition_variable_any wake_;
    std::optional<PYX::AtWork> called_; // set until all possible data was sent
    std::jthread thread_;
};

/** Data for one client. Senders never wait until the client reads it. Any thread may use it. */
class Outbox {
public:
    Outbox(loopback::Connection& connection, Courier& courier);
    Outbox(const Outbox&) = delete;
    /** Unsent data is lost. */
    ~Outbox();

    /** Ends the connection when too much unsent data has accumulated. */
    void Send(std::string_view bytes);
    /** Ends the connection after all data was sent. */
    void Finish();

private:
    friend class Courier;

    /** Returns false when data is left. */
    bool deliver();

    loopback::Connection& connection_;
    Courier& courier_;
    std::string leaving_; // used by the courier only
    std::mutex mutex_;    // guards all members below
    std::string waiting_;
    bool finishing_ = false;
};

} // namespace peers
