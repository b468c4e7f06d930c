#pragma once

#include "framework/wakeup.h"

#include <mutex>
#include <vector>

namespace peers {

/** Delayed answers, by the system's clock or by that of a test. */
class Delays {
public:
    /** Blocks the calling thread for that time. */
    void Wait(int milliseconds);
    /** From the first call on, time only passes by calls of this function. */
    void Pass(int milliseconds);
    /** With true, all present and new waits end at once. */
    void Skip(bool skips);

private:
    struct Late {
        int left; // milliseconds
        PYX::Wakeup* due;
    };

    std::mutex mutex_; // guards all members
    std::vector<Late> late_;
    bool passes_ = false;
    bool skips_ = false;
};

} // namespace peers
