/*
 * Collects outgoing bytes per client and sends them on one shared thread. Send appends to waiting_
 * and calls the Courier; its thread then goes round all outboxes, and deliver moves waiting_ to
 * leaving_ and sends what the connection takes. The locks are separate, so that a sender does not
 * wait for a round.
 */
#include "server/outbox.h"

#include <utility>

namespace peers {

Courier::Courier() : thread_([this](const std::stop_token& stop) { run(stop); }) {}

void Courier::add(Outbox& outbox) {
    const std::lock_guard lock(roundMutex_);
    outboxes_.push_back(&outbox);
}

void Courier::remove(Outbox& outbox) {
    const std::lock_guard lock(roundMutex_);
    std::erase(outboxes_, &outbox);
}

void Courier::call() {
    const std::lock_guard lock(callMutex_);
    if (called_) return;
    called_.emplace();
    wake_.notify_one();
}

void Courier::run(const std::stop_token& stop) {
    constexpr auto kPause = std::chrono::milliseconds(10); // time for clients to read
    bool allSent = true;
    while (!stop.stop_requested()) {
        std::unique_lock lock(callMutex_);
        const auto isCalled = [this] { return called_.has_value(); };
        // After a complete round the thread sleeps until it is called; otherwise it tries again
        // after kPause even without a call.
        if (allSent)
            wake_.wait(lock, stop, isCalled);
        else
            wake_.wait_for(lock, stop, kPause, isCalled);
        // The call is taken before the round. One that arrives during the round sets called_ again
        // and causes another round; clearing it afterwards would lose it.
        const auto work = std::exchange(called_, std::nullopt);
        lock.unlock();
        allSent = goRound();
    }
}

bool Courier::goRound() {
    const std::lock_guard lock(roundMutex_);
    bool allSent = true;
    // The operator &= does not short-circuit, so a slow client does not keep the others from their
    // turn.
    for (Outbox* outbox : outboxes_) allSent &= outbox->deliver();
    return allSent;
}

Outbox::Outbox(loopback::Connection& connection, Courier& courier)
    : connection_(connection), courier_(courier) {
    courier_.add(*this);
}

Outbox::~Outbox() {
    // Waits for a round in progress, so the courier can't use this outbox after its destruction.
    courier_.remove(*this);
}

void Outbox::Send(std::string_view bytes) {
    constexpr size_t kMost = 16 << 20;
    const std::lock_guard lock(mutex_);
    if (finishing_) return;
    if (waiting_.size() + bytes.size() > kMost) {
        finishing_ = true;
        return connection_.Shutdown();
    }
    waiting_ += bytes;
    courier_.call();
}

void Outbox::Finish() {
    const std::lock_guard lock(mutex_);
    finishing_ = true;
    courier_.call();
}

bool Outbox::deliver() {
    std::unique_lock lock(mutex_);
    // New data moves up only when the older data is gone, which keeps the bytes in order.
    if (leaving_.empty()) leaving_.swap(waiting_);
    lock.unlock(); // no caller needs the lock during the work
    if (!leaving_.empty()) leaving_.erase(0, connection_.SendSome(leaving_));
    if (!leaving_.empty()) return false;
    lock.lock();
    if (!waiting_.empty()) return false; // new data arrived while the client did not read
    if (finishing_) connection_.Shutdown();
    return true;
}

} // namespace peers
