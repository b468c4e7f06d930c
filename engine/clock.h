#pragma once

#include <cstdint>

namespace pane {

/** The wall clock. Tests can replace it and advance it together with the frames. */
class Clock {
public:
    static int64_t milliseconds(); // since 1970
    static int64_t seconds() { return milliseconds() / 1000; }

    /** From now on the clock stands still at this time, until it is advanced. */
    static void set(int64_t milliseconds);
    static void advance(double seconds);
    static void useSystem();
};

} // namespace pane
