#pragma once

#include <chrono>

namespace pane {

/** Keeps the pace that the loop asks for. */
class FramePacer {
public:
    /** Waits until the next frame is due; answers the seconds since the last one. A late frame is
     *  not made up for. */
    float next();

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point last_ = Clock::now();
};

} // namespace pane
