#pragma once

#include <chrono>
#include <cstdint>
#include <map>

namespace peers {

/** Counts what comes from one place in a while, by however many connections. */
class Allowance {
public:
    using Clock = std::chrono::steady_clock;

    Allowance(int most, Clock::duration window) : most_(most), window_(window) {}

    /** False when it was too much. The place is an IPv4 address. */
    bool take(uint32_t place) {
        const auto now = Clock::now();
        std::erase_if(counts_, [&](const auto& each) { return now - each.second.start > window_; });
        return ++counts_.try_emplace(place, Count{now}).first->second.taken <= most_;
    }

private:
    struct Count {
        Clock::time_point start;
        int taken = 0;
    };

    const int most_;
    const Clock::duration window_;
    std::map<uint32_t, Count> counts_; // of the places heard from in this window
};

/** What the server does for those who have not logged in, who may be anybody. */
struct Strangers {
    Allowance requests{300, std::chrono::minutes(1)};
    Allowance passwords{60, std::chrono::minutes(1)}; // to be hashed, which takes a while
    Allowance accounts{30, std::chrono::hours(1)};    // new ones; each has one hero at most
};

} // namespace peers
