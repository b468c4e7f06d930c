#pragma once

#include <cstdint>

namespace Hollowmere {

/** What can be bought again and again is bought one at a time: until the server has taken the money
 *  or refused, another press buys nothing. Else a slow server sells twice what was wanted once. */
class Purchase {
public:
    /** False while the last one waits for its answer; the player is told. */
    static bool Begins();
    /** The money has changed, the server has refused, or nothing will come any more. */
    static void Answered() { begun_ = kNone; }

private:
    static constexpr int64_t kNone = INT64_MIN;
    static inline int64_t begun_ = kNone; // by the clock, in milliseconds
};

} // namespace Hollowmere
