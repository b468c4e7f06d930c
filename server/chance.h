#pragma once

#include <cstddef>
#include <random>

namespace peers {

/** Where everything comes from that is left to luck, but for secrets. */
inline std::mt19937& chance() {
    static thread_local std::mt19937 random{std::random_device()()};
    return random;
}

/** A number from 0 to below the end. */
inline size_t drawBelow(size_t end) {
    return std::uniform_int_distribution<size_t>(0, end - 1)(chance());
}

/** One of them; there must be some. */
template <class List>
auto& anyOf(List& list) {
    return list[drawBelow(list.size())];
}

} // namespace peers
