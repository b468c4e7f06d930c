#include "framework/wakeup.h"

#include "framework/at_work.h"

#include <cerrno>
#include <sys/eventfd.h>
#include <unistd.h>

namespace PYX {

Wakeup::Wakeup() : descriptor_(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {}

Wakeup::~Wakeup() {
    if (descriptor_ >= 0) close(descriptor_);
}

void Wakeup::Signal() {
    eventfd_write(descriptor_, 1);
}

void Wakeup::Clear() {
    eventfd_t count;
    eventfd_read(descriptor_, &count);
}

Wakeup::Result Wakeup::Wait(int socket, short events, int milliseconds) {
    pollfd polled[] = {{descriptor_, POLLIN, 0}, {socket, events, 0}};
    int count = -1;
    while (count < 0) {
        count = PollAtRest(polled, milliseconds);
        if (count < 0 && errno != EINTR) return Woken;
    }
    if (count == 0) return TimedOut;
    return polled[0].revents ? Woken : Ready;
}

Wakeup::Result Wakeup::Wait(const Wakeup& other) {
    return Wait(other.descriptor_, POLLIN);
}

} // namespace PYX
