#pragma once

#include <poll.h>

#include <span>

namespace PYX {

/** Work that one thread hands to another. It counts as unfinished until this object is destroyed.
 *  Tests advance the clock only when no work is unfinished. */
class AtWork {
public:
    AtWork();
    AtWork(const AtWork&) : AtWork() {}
    AtWork& operator=(const AtWork&) = default;
    ~AtWork();

    static bool anybody();
};

/** poll() for a worker thread and at most two descriptors, which counts as resting while it waits.
 * It counts as working again as soon as data has arrived, even before the thread runs. */
int PollAtRest(std::span<pollfd> polled, int milliseconds);

} // namespace PYX
