/*
 * Shows one effect at a time as a child of the stage: add plays it at once or queues it, and
 * update starts the next when the stage has no children left.
 */
#include "Classes/UI/Dialog/main_screen/effect_queue.h"

#include "Classes/map/shape_function.h"

#include <algorithm>

namespace Hollowmere {

void EffectQueue::add(const pyx_singlebyte::XString& file, float scale) {
    if (!stage_ || celebrating_) return;
    if (current_.file == file || !isPlaying()) return play({file, scale});
    if (std::ranges::none_of(waiting_, [&](const Effect& one) { return one.file == file; }))
        waiting_.push_back({file, scale});
}

void EffectQueue::play(const Effect& effect) {
    constexpr int kAboveAll = 1000;
    const pane::Size size = stage_->contentSize();
    stage_->removeAllChildren();
    ShapeFunction::AddDelayRemoveShape(stage_.get(), effect.file, {size.width / 2, size.height / 2},
                                       kAboveAll, effect.scale, false);
    current_ = effect;
    shown_ = 0;
}

void EffectQueue::wait() {
    constexpr float kSeen = 0.8f; // seconds
    if (!stage_ || stage_->children().empty()) return;
    // An effect seen for 0.5 seconds goes to the front of the queue and later plays from its
    // start; after 0.8 seconds it is dropped.
    if (shown_ < kSeen) waiting_.push_front(current_);
    stage_->removeAllChildren();
}

void EffectQueue::setCelebrating(bool celebrating) {
    // Only the stage is cleared; queued effects stay and go on after the celebration.
    if (celebrating && stage_) stage_->removeAllChildren();
    celebrating_ = celebrating;
}

void EffectQueue::update(float seconds) {
    shown_ += seconds;
    if (waiting_.empty() || isPlaying()) return;
    const Effect next = waiting_.front();
    waiting_.pop_front();
    play(next);
}

} // namespace Hollowmere
