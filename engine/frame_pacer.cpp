/*
 * Sleeps until one interval after the previous return, or not at all when that moment has passed,
 * and measures the real time between.
 */
#include "engine/frame_pacer.h"

#include "engine/loop.h"

#include <thread>

namespace pane {

float FramePacer::next() {
    const std::chrono::duration<double> interval(Loop::shared().frameInterval());
    std::this_thread::sleep_until(last_ + std::chrono::duration_cast<Clock::duration>(interval));
    const auto now = Clock::now();
    const std::chrono::duration<float> passed = now - last_;
    last_ = now;
    return passed.count();
}

} // namespace pane
