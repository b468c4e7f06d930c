/*
 * Animates a rising number on a label: a counting motion rewrites the text while a second one
 * swells the label. A tag marks the pair, so that a new call replaces the one still running.
 */
#include "Classes/UI/GameControls/growing_number.h"

#include "Classes/UI/Controller/common_label.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

namespace {

constexpr int kGrowing = 0x6e; // tag of a motion

class Counting : public pane::Span {
public:
    bool init(float seconds, int from, int to, const NumberText& text) {
        from_ = from;
        to_ = to;
        text_ = text;
        return Span::init(seconds);
    }
    void update(float progress) override {
        const int number = from_ + int(float(to_ - from_) * progress);
        // From 100 to 200, a progress of 0.25 shows 125. The end writes `to_` itself, since float
        // arithmetic can miss large numbers.
        SetText(dynamic_cast<pane::Label*>(target()), text_(progress < 1 ? number : to_));
    }

private:
    int from_ = 0, to_ = 0;
    NumberText text_;
};

} // namespace

pyx_singlebyte::XString PlainNumber(int number) {
    return std::to_string(number).c_str();
}

void growNumber(CTTFLabel* label, int from, int to, const NumberText& text) {
    constexpr float kSeconds = 0.5f, kSwell = 0.15f, kLarger = 1.3f;
    if (!label) return;
    label->stopMotionByTag(kGrowing);
    // A motion stopped midway may leave the label enlarged.
    label->setScale(1);
    if (to <= from) return SetText(label, text(to));
    pane::Motion* growing = pane::Together::create(
        {pane::pooled<Counting>(kSeconds, from, to, text),
         pane::Sequence::create({pane::scaleTo(kSwell, kLarger, kLarger),
                                 pane::delay(kSeconds - kSwell), pane::scaleTo(kSwell, 1, 1)})});
    growing->setTag(kGrowing);
    label->run(growing);
}

} // namespace Hollowmere
