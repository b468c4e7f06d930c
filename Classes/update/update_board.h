#pragma once

#include "framework/xstring.h"

#include <mutex>
#include <utility>

namespace Hollowmere {

/** The messages from the update thread to the screen: what to show and what to do next. */
class UpdateBoard {
public:
    using XString = pyx_singlebyte::XString;

    /** Events since the last call; if there are several, they are handled in this order. */
    enum Event : unsigned {
        kProgress = 0x001,
        kFinished = 0x002, // there is nothing to install
        kStopped = 0x004,
        kRetry = 0x400, // a failure; the player can try again
        kPatchFailed = 0x080,
        kPatchFound = 0x008,
        kClientFound = 0x010,
        kClientFailed = 0x100,
        kClientReady = 0x020,
        kPrepared = 0x040, // the first run is prepared
        kPatchInstalled = 0x200,
    };

    struct News {
        unsigned events = 0;
        int percentage = -1; // -1: no progress bar
        XString text;        // empty: the text stays
        XString question;    // question for kRetry
    };

    void setProgress(int percentage, const char* text) {
        const std::lock_guard lock(mutex_);
        news_.events |= kProgress;
        news_.percentage = percentage;
        news_.text = text;
    }
    void add(unsigned events) {
        const std::lock_guard lock(mutex_);
        news_.events |= events;
    }
    void askForRetry(const char* question) {
        const std::lock_guard lock(mutex_);
        news_.events |= kRetry;
        news_.question = question;
    }
    News take() {
        const std::lock_guard lock(mutex_);
        return std::exchange(news_, {});
    }

private:
    std::mutex mutex_;
    News news_;
};

} // namespace Hollowmere
