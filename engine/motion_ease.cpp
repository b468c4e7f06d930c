#include "engine/motion_ease.h"

#include <algorithm>
#include <cmath>

namespace pane {

Ease* Ease::create(Span* inner, Curve curve, float rate) {
    return pooled<Ease>(inner, curve, rate);
}

bool Ease::init(Span* inner, Curve curve, float rate) {
    if (!inner || !curve) return false;
    inner_ = inner;
    curve_ = curve;
    rate_ = rate;
    setDuration(inner->duration());
    return true;
}

void Ease::start(Node* target) {
    Span::start(target);
    inner_->start(target);
}

void Ease::update(float progress) {
    inner_->update(curve_(progress, rate_));
}

void Ease::stop() {
    if (target()) inner_->stop();
    Span::stop();
}

Finite* Ease::reversed() {
    Span* inner = dynamic_cast<Span*>(inner_->reversed());
    return inner ? create(inner, curve_, rate_) : nullptr;
}

Motion* Ease::copy() {
    Span* inner = static_cast<Span*>(inner_->copy());
    return inner ? create(inner, curve_, rate_) : nullptr;
}

namespace ease {

namespace {
constexpr float kPi = 3.14159265f;
constexpr float kOvershoot = 1.70158f; // swings 10 % beyond the end
} // namespace

float backIn(float t, float) {
    return t * t * ((kOvershoot + 1) * t - kOvershoot);
}

float backOut(float t, float) {
    const float u = t - 1;
    return 1 + u * u * ((kOvershoot + 1) * u + kOvershoot);
}

// An easing around this one may pass a value below 0, for which a fractional power is undefined.
float rateIn(float t, float rate) {
    return std::pow(std::max(t, 0.f), rate);
}

float rateOut(float t, float rate) {
    return std::pow(std::max(t, 0.f), 1 / rate);
}

float sineIn(float t, float) {
    return 1 - std::cos(t * kPi / 2);
}

float sineOut(float t, float) {
    return std::sin(t * kPi / 2);
}

float exponentialIn(float t, float) {
    return t == 0 ? 0 : std::exp2(10 * (t - 1));
}

float elasticOut(float t, float) {
    if (t == 0 || t == 1) return t;
    return std::exp2(-10 * t) * std::sin((t - 0.075f) * 2 * kPi / 0.3f) + 1;
}

} // namespace ease

} // namespace pane
