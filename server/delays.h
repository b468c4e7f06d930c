#pragma once

#include "framework/wakeup.h"

#include <mutex>
#include <vector>

namespace peers {

/** Answers that come late, by the system's clock or by that of a test. */
class Delays {
public:
    /** Blocks the calling thread for so long. */
    void Wait(int milliseconds);
    /** From the first call on, time passes only here. */
    void Pass(int milliseconds);
    /** Ends all waits; those that begin now end at once, until it is taken back. */
    void Skip(bool skips);

private:
    struct Late {
        int left; // milliseconds
        PYX::Wakeup* due;
    };

    std::mutex mutex_; // guards all
    std::vector<Late> late_;
    bool passes_ = false;
    bool skips_ = false;
};

} // namespace peers
