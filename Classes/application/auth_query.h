#pragma once

#include "framework/xstring.h"

#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** Lets another thread ask the game server something and wait for the answer. */
struct AuthQuery {
    /** Each answer ends one wait; false when it was given to another key. */
    bool ask(const char* first, const char* key, XString& answer) {
        std::unique_lock lock(mutex_);
        requests_.emplace_back(first, key);
        answered_.wait(lock, [this] { return answers_ > 0; });
        --answers_;
        if (!(key_ == key)) return false;
        answer = answer_;
        return true;
    }
    void post(const char* key, const char* answer) {
        {
            const std::lock_guard lock(mutex_);
            key_ = key;
            answer_ = answer;
            ++answers_;
        }
        answered_.notify_one();
    }
    /** What is still to be sent: only the engine's thread writes to the connection. */
    std::vector<std::pair<XString, XString>> takeRequests() {
        const std::lock_guard lock(mutex_);
        return std::exchange(requests_, {});
    }

private:
    std::mutex mutex_;
    std::condition_variable answered_;
    std::vector<std::pair<XString, XString>> requests_;
    XString key_, answer_;
    int answers_ = 0;
};

} // namespace Hollowmere
