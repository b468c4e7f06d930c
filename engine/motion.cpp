#include "engine/motion.h"

#include <algorithm>

namespace pane {

void Span::start(Node* target) {
    Finite::start(target);
    elapsed_ = 0;
    stepped_ = false;
}

void Span::step(float seconds) {
    if (std::exchange(stepped_, true)) elapsed_ += seconds;
    update(duration() > 0 ? std::clamp(elapsed_ / duration(), 0.f, 1.f) : 1);
}

void Instant::start(Node* target) {
    Finite::start(target);
    done_ = false;
}

void Instant::step(float) {
    if (!std::exchange(done_, true)) update(1);
}

} // namespace pane
