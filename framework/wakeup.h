#pragma once

namespace PYX {

/** Lets one thread wait for a socket while another thread can end the wait. */
class Wakeup {
public:
    enum Result { Ready, Woken, TimedOut };

    Wakeup();
    Wakeup(const Wakeup&) = delete;
    Wakeup& operator=(const Wakeup&) = delete;
    ~Wakeup();
    /** False when the system had no free descriptor; then do not wait. */
    explicit operator bool() const { return descriptor_ >= 0; }

    /** May be called on any thread. Ends the present wait or the next one, until it is cleared. */
    void Signal();
    void Clear();
    /** Waits for the poll events; the socket may be -1, to wait for the signal alone. Errors of the
     *  socket count as ready. */
    Result Wait(int socket, short events, int milliseconds = -1);
    /** Waits for the signal of another one. */
    Result Wait(const Wakeup& other);

private:
    int descriptor_;
};

} // namespace PYX
