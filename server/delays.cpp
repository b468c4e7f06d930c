#include "server/delays.h"

#include <utility>

namespace peers {

void Delays::Wait(int milliseconds) {
    PYX::Wakeup due;
    {
        const std::lock_guard lock(mutex_);
        if (skips_) return;
        if (passes_) late_.push_back({std::exchange(milliseconds, -1), &due});
    }
    due.Wait(-1, 0, milliseconds);
}

void Delays::Pass(int milliseconds) {
    const std::lock_guard lock(mutex_);
    passes_ = true;
    std::erase_if(late_, [milliseconds](Late& one) {
        one.left -= milliseconds;
        if (one.left > 0) return false;
        one.due->Signal();
        return true;
    });
}

void Delays::Skip(bool skips) {
    const std::lock_guard lock(mutex_);
    skips_ = skips;
    for (const Late& one : late_) one.due->Signal();
    late_.clear();
}

} // namespace peers
