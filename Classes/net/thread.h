#pragma once

#include "framework/delegate.h"

#include <pthread.h>

namespace Hollowmere {

/** A thread that runs one delegate. If the object is destroyed first, the thread is detached. */
class Thread {
public:
    Thread() = default;
    Thread(const Thread&) = delete;
    Thread& operator=(const Thread&) = delete;
    ~Thread();

    /** Returns false while a thread runs that was not joined yet. */
    bool Start(const PYX::Delegate<void()>& run);
    int Join();
    void Cancel() {}
    void TestCancel() {}

private:
    static void* _StartThread(void* run);

    pthread_t handle_ = 0;
};

} // namespace Hollowmere
