#pragma once

#include <poll.h>

#include <span>

namespace PYX {

/** Work that one thread hands to another: it counts from that moment until this object ends with
 *  it. Tests ask whether there is any, and let no time pass before it is done. */
class AtWork {
public:
    AtWork();
    AtWork(const AtWork&) : AtWork() {}
    AtWork& operator=(const AtWork&) = default;
    ~AtWork();

    static bool anybody();
};

/** poll() for a thread at work, which rests meanwhile: but not any more once something has come,
 *  even when the thread has not noticed yet. */
int PollAtRest(std::span<pollfd> polled, int milliseconds);

} // namespace PYX
