#include "server/outbox.h"

#include <utility>

namespace peers {

namespace {

constexpr size_t kMostRest = 16 << 20; // bytes

} // namespace

Outbox::~Outbox() {
    connection_.Shutdown(); // ends a call that waits
    if (thread_.joinable()) {
        thread_.request_stop();
        thread_.join();
    }
}

void Outbox::End() {
    ended_ = true;
    rest_.clear();
    connection_.Shutdown();
}

void Outbox::Send(std::string_view bytes) {
    const std::lock_guard lock(mutex_);
    if (ended_ || finishing_) return;
    if (!sending_ && rest_.empty()) bytes.remove_prefix(connection_.SendSome(bytes));
    if (bytes.empty()) return;
    if (rest_.size() + bytes.size() > kMostRest) return End();
    rest_ += bytes;
    if (!thread_.joinable())
        thread_ = std::jthread([this](const std::stop_token& stop) { SendRest(stop); });
    wake_.notify_one();
}

void Outbox::Finish() {
    const std::lock_guard lock(mutex_);
    finishing_ = true;
    if (!sending_ && rest_.empty()) End();
}

void Outbox::SendRest(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    while (wake_.wait(lock, stop, [this] { return !rest_.empty(); })) {
        const std::string bytes = std::exchange(rest_, {});
        sending_ = true;
        lock.unlock();
        const bool sent = connection_.Send(bytes);
        lock.lock();
        sending_ = false;
        if (!sent || (finishing_ && rest_.empty())) return End();
    }
}

} // namespace peers
