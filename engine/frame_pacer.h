#pragma once

#include <chrono>

namespace pane {

/** Limits the frame rate to that of the loop. */
class FramePacer {
public:
    /** Waits until the next frame is due; returns the seconds since the last one. The time that a
     *  late frame lost is not caught up. */
    float next();

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point last_ = Clock::now();
};

} // namespace pane
