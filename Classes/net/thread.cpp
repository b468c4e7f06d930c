/*
 * Runs a delegate on a new pthread, which takes over the Job and destroys it when the delegate
 * returns. After a successful Start, Join must come before another Start.
 */
#include "Classes/net/thread.h"

#include "framework/at_work.h"

#include <memory>
#include <utility>

namespace Hollowmere {

using Run = PYX::Delegate<void()>;

namespace {

struct Job {
    Run run;
    PYX::AtWork work;
};

} // namespace

Thread::~Thread() {
    if (handle_) pthread_detach(handle_);
}

bool Thread::Start(const Run& run) {
    if (handle_ || !run) return false;
    auto handedOver = std::make_unique<Job>(Job{run, {}});
    if (pthread_create(&handle_, nullptr, _StartThread, handedOver.get()) != 0) {
        handle_ = 0;
        return false;
    }
    // Released only after success; on failure the unique_ptr deletes the Job.
    handedOver.release();
    return true;
}

void* Thread::_StartThread(void* run) {
    const std::unique_ptr<Job> owned(static_cast<Job*>(run));
    owned->run();
    return nullptr;
}

int Thread::Join() {
    // The handle is cleared, so the destructor doesn't detach a joined thread.
    return handle_ ? pthread_join(std::exchange(handle_, 0), nullptr) : 0;
}

} // namespace Hollowmere
