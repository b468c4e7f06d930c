/*
 * Combines actions into larger ones: in order, side by side, a number of times or for ever. The
 * first three are spans that turn their own progress into a time and give each inner action its
 * own progress through update(), while the endless one passes on seconds through step(). An inner
 * action may run code that stops or restarts the outer one, so the loops remember run() and give
 * up when it has changed.
 */
#include "engine/motion_flow.h"

#include <algorithm>
#include <cmath>

namespace pane {

namespace {

/** The progress of a part that began `time` seconds ago. Sums of durations are not exact, so a part
 *  whose rest is only a rounding error counts as ended. */
float progressOf(const Finite& part, float time) {
    // A part without duration has ended as soon as it begins; this also avoids a division by zero.
    if (part.duration() <= 0) return 1;
    const float progress = time / part.duration();
    return std::abs(progress - 1) < 1e-5f ? 1 : progress;
}

bool allThere(const std::vector<Finite*>& parts) {
    return !parts.empty() && std::none_of(parts.begin(), parts.end(), [](Finite* p) { return !p; });
}

/** Creates a new action from each part with `make`; empty when that fails for one of them. */
template <class Make>
std::vector<Finite*> remade(const std::vector<Own<Finite>>& parts, Make make) {
    std::vector<Finite*> result;
    for (Finite* part : parts) result.push_back(make(part));
    // The empty result makes init() of the new action fail, so a sequence with one irreversible
    // step has no reverse.
    return allThere(result) ? result : std::vector<Finite*>();
}

Finite* reverseOf(Finite* part) {
    return part->reversed();
}
Finite* copyOf(Finite* part) {
    return static_cast<Finite*>(part->copy());
}

} // namespace

Sequence* Sequence::create(const std::vector<Finite*>& steps) {
    return pooled<Sequence>(steps);
}

bool Sequence::init(const std::vector<Finite*>& steps) {
    if (!allThere(steps)) return false;
    steps_.assign(steps.begin(), steps.end());
    float sum = 0;
    for (Finite* step : steps) sum += step->duration();
    setDuration(sum);
    return true;
}

void Sequence::start(Node* target) {
    Span::start(target);
    current_ = 0;
    base_ = 0;
    started_ = false;
}

// Finishes the steps whose time is over, then updates the one that is due. With steps of 1 and 2
// seconds, progress 0.5 means 1.5 seconds: the first step gets 1 and stops, base_ becomes 1, and
// the second starts and gets 0.5 / 2 = 0.25.
void Sequence::update(float progress) {
    const unsigned thisRun = run();
    const float time = progress * duration();
    while (current_ < steps_.size()) {
        Finite& step = *steps_[current_];
        if (!std::exchange(started_, true)) {
            step.start(target());
            if (run() != thisRun) return;
        }
        const float stepProgress = progressOf(step, time - base_);
        // Easing may pass the end and come back, so the last step stays active until the stop.
        const bool staysOpen = current_ + 1 == steps_.size() && step.duration() > 0;
        if (stepProgress < 1 || staysOpen) {
            step.update(stepProgress);
            return;
        }
        step.update(1);
        if (run() != thisRun) return;
        // Cleared before stop(), so that a Sequence::stop() called from within it doesn't stop the
        // step again.
        started_ = false;
        step.stop();
        if (run() != thisRun) return;
        base_ += step.duration();
        ++current_;
    }
}

void Sequence::stop() {
    // started_ is true only while current_ is a valid index, because update() clears it before
    // moving on.
    if (std::exchange(started_, false)) steps_[current_]->stop();
    Span::stop();
}

Finite* Sequence::reversed() {
    std::vector<Finite*> steps = remade(steps_, reverseOf);
    std::reverse(steps.begin(), steps.end());
    return create(steps);
}

Motion* Sequence::copy() {
    return create(remade(steps_, copyOf));
}

Together* Together::create(const std::vector<Finite*>& parts) {
    return pooled<Together>(parts);
}

bool Together::init(const std::vector<Finite*>& parts) {
    if (!allThere(parts)) return false;
    parts_.assign(parts.begin(), parts.end());
    float longest = 0;
    for (Finite* part : parts) longest = std::max(longest, part->duration());
    setDuration(longest);
    return true;
}

void Together::start(Node* target) {
    Span::start(target);
    const unsigned thisRun = run();
    ended_.assign(parts_.size(), false);
    for (size_t i = 0; i < parts_.size() && run() == thisRun; ++i) parts_[i]->start(target);
}

// Parts of 1 and 2 seconds make a group of 2. At progress 0.75 the time is 1.5 seconds, so the
// short part gets 1 and stops, and the long one gets 0.75.
void Together::update(float progress) {
    const unsigned thisRun = run();
    const float time = progress * duration();
    for (size_t i = 0; i < parts_.size() && run() == thisRun; ++i) {
        if (ended_[i]) continue;
        Finite& part = *parts_[i];
        const float partProgress = progressOf(part, time);
        // The longest parts stay active until the stop, so that easing past the end can still move
        // them. Comparing for equality works because init() takes the duration from one of the
        // parts.
        const bool staysOpen = part.duration() > 0 && part.duration() == duration();
        if (partProgress < 1 || staysOpen) {
            part.update(partProgress);
            continue;
        }
        part.update(1);
        // stop() empties ended_, so after a change of run the index may be out of range.
        if (run() != thisRun) return;
        ended_[i] = true;
        part.stop();
    }
}

void Together::stop() {
    for (size_t i = 0; i < ended_.size(); ++i)
        if (!ended_[i]) parts_[i]->stop();
    ended_.clear();
    Span::stop();
}

Finite* Together::reversed() {
    return create(remade(parts_, reverseOf));
}

Motion* Together::copy() {
    return create(remade(parts_, copyOf));
}

Repeat* Repeat::create(Finite* inner, unsigned times) {
    return pooled<Repeat>(inner, times);
}

bool Repeat::init(Finite* inner, unsigned times) {
    if (!inner) return false;
    inner_ = inner;
    times_ = times;
    setDuration(inner->duration() * static_cast<float>(times));
    return true;
}

void Repeat::start(Node* target) {
    Span::start(target);
    round_ = 0;
    if (times_ > 0) inner_->start(target);
}

// For an inner action of 2 seconds and 3 times, progress 0.5 is second 3: round 0 gets 3 / 2,
// which ends it, and round 1 gets (3 - 2) / 2 = 0.5.
void Repeat::update(float progress) {
    const unsigned thisRun = run();
    const float time = progress * duration();
    while (round_ < times_) {
        const float roundProgress =
            progressOf(*inner_, time - static_cast<float>(round_) * inner_->duration());
        const bool staysOpen = round_ + 1 == times_ && inner_->duration() > 0;
        if (roundProgress < 1 || staysOpen) {
            inner_->update(roundProgress);
            return;
        }
        inner_->update(1);
        if (run() != thisRun) return;
        inner_->stop();
        if (++round_ < times_) inner_->start(target());
        if (run() != thisRun) return;
    }
}

void Repeat::stop() {
    // After the last round the inner action has already been stopped, and with 0 times it never
    // started.
    if (target() && round_ < times_) inner_->stop();
    Span::stop();
}

Finite* Repeat::reversed() {
    Finite* inner = inner_->reversed();
    return inner ? create(inner, times_) : nullptr;
}

Motion* Repeat::copy() {
    return create(copyOf(inner_), times_);
}

Forever* Forever::create(Finite* inner) {
    return pooled<Forever>(inner);
}

bool Forever::init(Finite* inner) {
    inner_ = inner;
    return inner != nullptr;
}

void Forever::start(Node* target) {
    Finite::start(target);
    inner_->start(target);
}

// Restarts the inner action in the frame in which it ends and passes on the time it overshot. A
// span of 1 second with 2.3 seconds elapsed leaves fmod(1.3, 1) = 0.3, so whole missed rounds are
// dropped but the rhythm stays.
void Forever::step(float seconds) {
    const unsigned thisRun = run();
    inner_->step(seconds);
    if (run() != thisRun || !inner_->done()) return;

    const Span* span = dynamic_cast<Span*>(inner_.get());
    const float excess = span && span->duration() > 0
                             ? std::fmod(span->elapsed() - span->duration(), span->duration())
                             : 0;
    inner_->stop();
    inner_->start(target());
    if (excess <= 0) return;
    inner_->step(0); // the first step always counts 0 seconds
    if (run() == thisRun) inner_->step(excess);
}

void Forever::stop() {
    if (target()) inner_->stop();
    Finite::stop();
}

Finite* Forever::reversed() {
    Finite* inner = inner_->reversed();
    return inner ? create(inner) : nullptr;
}

Motion* Forever::copy() {
    Finite* inner = copyOf(inner_);
    return inner ? create(inner) : nullptr;
}

} // namespace pane
