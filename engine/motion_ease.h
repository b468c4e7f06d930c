#pragma once

#include "engine/motion.h"

namespace pane {

/** Changes the speed curve of another action, which may get a progress outside 0 to 1. */
class Ease : public Span {
public:
    using Curve = float (*)(float time, float rate);

    static Ease* create(Span* inner, Curve curve, float rate = 1);
    bool init(Span* inner, Curve curve, float rate);
    void start(Node* target) override;
    void update(float progress) override;
    void stop() override;
    Finite* reversed() override;
    Motion* copy() override;

private:
    Own<Span> inner_;
    Curve curve_ = nullptr;
    float rate_ = 1;
};

namespace ease {
float backIn(float t, float);
float backOut(float t, float);
float rateIn(float t, float rate);
float rateOut(float t, float rate);
float sineIn(float t, float);
float sineOut(float t, float);
float exponentialIn(float t, float);
float elasticOut(float t, float);
} // namespace ease

} // namespace pane
