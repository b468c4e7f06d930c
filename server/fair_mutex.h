#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>

namespace peers {

/** A mutex that serves threads in the order of their calls. With std::mutex, threads that lock it
 *  again and again can keep others waiting for long. */
class FairMutex {
public:
    FairMutex() = default;
    FairMutex(const FairMutex&) = delete;

    void lock() {
        std::unique_lock guard(guard_);
        if (!taken_) {
            taken_ = true;
            return;
        }
        Caller caller;
        waiting_.push_back(&caller);
        caller.called.wait(guard, [&] { return caller.isNext; });
    }
    /** Hands the mutex over: nobody else can take it in between. */
    void unlock() {
        const std::lock_guard guard(guard_);
        if (waiting_.empty()) {
            taken_ = false;
            return;
        }
        Caller& next = *waiting_.front();
        waiting_.pop_front();
        next.isNext = true;
        next.called.notify_one();
    }

private:
    struct Caller {
        std::condition_variable called;
        bool isNext = false;
    };

    std::mutex guard_; // guards the next two members
    bool taken_ = false;
    std::deque<Caller*> waiting_;
};

} // namespace peers
