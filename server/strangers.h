#pragma once

#include <chrono>
#include <cstdint>
#include <map>

namespace peers {

/** Counts the requests from one address in a period, over all its connections. */
class Allowance {
public:
    using Clock = std::chrono::steady_clock;

    Allowance(int most, Clock::duration window) : most_(most), window_(window) {}

    /** Returns false above the limit. `place` is an IPv4 address. */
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
    std::map<uint32_t, Count> counts_; // addresses with requests in this period
};

/** Limits for clients that have not logged in. */
struct Strangers {
    Allowance requests{300, std::chrono::minutes(1)};
    Allowance passwords{60, std::chrono::minutes(1)}; // passwords to hash, which takes time
    Allowance accounts{30, std::chrono::hours(1)};    // new accounts, each with one hero at most
};

} // namespace peers
