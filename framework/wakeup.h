#pragma once

namespace PYX {

/** Lets one thread wait for a socket and another one end the wait. */
class Wakeup {
public:
    enum Result { Ready, Woken, TimedOut };

    Wakeup();
    Wakeup(const Wakeup&) = delete;
    Wakeup& operator=(const Wakeup&) = delete;
    ~Wakeup();
    /** False when the system had no descriptor left; then do not wait. */
    explicit operator bool() const { return descriptor_ >= 0; }

    /** Any thread. Ends the wait that goes on, or the next one, until it is cleared. */
    void Signal();
    void Clear();
    /** Waits for the poll events; the socket may be -1, to wait for the signal alone. Errors of the
     *  socket count as ready. */
    Result Wait(int socket, short events, int milliseconds = -1);

private:
    int descriptor_;
};

} // namespace PYX
