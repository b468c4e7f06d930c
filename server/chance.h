#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <random>

namespace peers {

/** A random-number generator; the same seed gives the same numbers. Any thread may use it. */
class Chance {
public:
    using result_type = uint32_t;
    static constexpr result_type min() { return 0; }
    static constexpr result_type max() { return UINT32_MAX; }

    void seed(uint64_t seed) { state_ = seed; }
    result_type operator()() {
        constexpr uint64_t kStep = 0x9E3779B97F4A7C15;
        uint64_t bits = state_.fetch_add(kStep) + kStep;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return result_type(bits >> 32);
    }

private:
    std::atomic<uint64_t> state_{std::random_device()()};
};

/** The generator for all random decisions, except secrets. */
inline Chance& chance() {
    static Chance source;
    return source;
}

/** A number from 0 to end - 1. */
inline size_t drawBelow(size_t end) {
    return std::uniform_int_distribution<size_t>(0, end - 1)(chance());
}

/** A random element; the list must not be empty. */
template <class List>
auto& anyOf(List& list) {
    return list[drawBelow(list.size())];
}

} // namespace peers
