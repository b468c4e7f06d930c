#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <string>

namespace peers {

/** Counts the requests of each client, or of each IPv4 address, in a period. */
template <class Who>
class Allowance {
public:
    using Clock = std::chrono::steady_clock;

    Allowance(int most, Clock::duration window) : most_(most), window_(window) {}

    /** Returns false above the limit. */
    bool take(const Who& who) { return ++count(who) <= most_; }
    bool isLeft(const Who& who) { return count(who) < most_; }

private:
    int& count(const Who& who) {
        const auto now = Clock::now();
        std::erase_if(counts_, [&](const auto& each) { return now - each.second.start > window_; });
        return counts_.try_emplace(who, Count{now}).first->second.taken;
    }

    struct Count {
        Clock::time_point start;
        int taken = 0;
    };

    const int most_;
    const Clock::duration window_;
    std::map<Who, Count> counts_;
};

/** Limits for clients that have not logged in. Many players may share one address, so the mistakes
 *  of one of them must not keep out the others. */
struct Strangers {
    Allowance<uint32_t> requests{300, std::chrono::minutes(1)};
    Allowance<uint32_t> wrongPasswords{60, std::chrono::minutes(1)};
    Allowance<uint32_t> accounts{200, std::chrono::hours(1)}; // new ones, with one hero at most
    /** Logins of an account from the address of its last login. */
    Allowance<std::string> returns{30, std::chrono::minutes(1)};
};

} // namespace peers
