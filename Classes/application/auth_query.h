#pragma once

#include "framework/xstring.h"

#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** Lets another thread send a query to the game server and wait for the answer. */
struct AuthQuery {
    /** Waits for one answer. False when it has another key or when the connection has ended. */
    bool ask(const char* first, const char* key, XString& answer) {
        std::unique_lock lock(mutex_);
        requests_.emplace_back(first, key);
        const int connection = connection_;
        answered_.wait(lock, [&] { return answers_ > 0 || connection_ != connection; });
        if (answers_ == 0) return false;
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
    /** Ends all waits, because the connection has ended. */
    void giveUp() {
        {
            const std::lock_guard lock(mutex_);
            requests_.clear();
            ++connection_;
        }
        answered_.notify_all();
    }
    /** Returns the requests to send: only the engine's thread writes to the connection. */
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
    int connection_ = 0; // number of connections that have ended
};

} // namespace Hollowmere
