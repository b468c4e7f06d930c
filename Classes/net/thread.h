#pragma once

#include "framework/delegate.h"

#include <pthread.h>

namespace Hollowmere {

/** A thread that runs one delegate. It is left to itself when the object goes first. */
class Thread {
public:
    Thread() = default;
    Thread(const Thread&) = delete;
    Thread& operator=(const Thread&) = delete;
    ~Thread();

    /** False while a thread runs that nobody has joined yet. */
    bool Start(const PYX::Delegate<void()>& run);
    int Join();
    void Cancel() {}
    void TestCancel() {}

private:
    static void* _StartThread(void* run);

    pthread_t handle_ = 0;
};

} // namespace Hollowmere
