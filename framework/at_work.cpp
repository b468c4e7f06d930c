#include "framework/at_work.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <vector>

namespace PYX {

namespace {

/** An array, so that a download allocates nothing for each block that it receives. */
struct Polled {
    std::array<pollfd, 2> descriptors{};
    size_t count = 0;
};

/** Never destroyed: threads may outlive `main`. */
struct Threads {
    std::mutex mutex; // guards all members
    int atWork = 0;   // the number of working threads, without the resting ones
    std::vector<Polled*> resting;
};

Threads& threads() {
    static Threads& all = *new Threads;
    return all;
}

class Rest {
public:
    explicit Rest(std::span<const pollfd> polled) {
        for (const pollfd& each : polled.first(std::min(polled.size(), polled_.descriptors.size())))
            polled_.descriptors[polled_.count++] = each;
        const std::lock_guard lock(threads().mutex);
        threads().resting.push_back(&polled_);
        --threads().atWork;
    }
    Rest(const Rest&) = delete;
    ~Rest() {
        const std::lock_guard lock(threads().mutex);
        std::erase(threads().resting, &polled_);
        ++threads().atWork;
    }

private:
    Polled polled_;
};

bool hasCome(Polled* polled) {
    return poll(polled->descriptors.data(), polled->count, 0) > 0;
}

} // namespace

AtWork::AtWork() {
    const std::lock_guard lock(threads().mutex);
    ++threads().atWork;
}

AtWork::~AtWork() {
    const std::lock_guard lock(threads().mutex);
    --threads().atWork;
}

bool AtWork::anybody() {
    const std::lock_guard lock(threads().mutex);
    return threads().atWork > 0 || std::ranges::any_of(threads().resting, hasCome);
}

int PollAtRest(std::span<pollfd> polled, int milliseconds) {
    const Rest rest(polled);
    return poll(polled.data(), polled.size(), milliseconds);
}

} // namespace PYX
