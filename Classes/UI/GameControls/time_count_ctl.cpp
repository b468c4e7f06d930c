/*
 * Stores one fixed moment of the wall clock and shows its distance from now once a second, so late
 * ticks add up to no error. setSecs replaces the running schedule and draws at once.
 */
#include "Classes/UI/GameControls/time_count_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "engine/clock.h"

namespace Hollowmere {

bool TimeCountCtl::onAfterChildPrepared() {
    label_ = NodeUtil::getChildByTag<CTTFLabel>(*this, 1);
    if (label_) labelColor_ = label_->color();
    return true;
}

void TimeCountCtl::setSecs(unsigned seconds, Mode mode, TimeFormat format) {
    format_ = format;
    mode_ = mode;
    unschedule(&TimeCountCtl::updateSecs);
    if (!seconds) {
        SetSecsLabel(0);
        return;
    }
    const int64_t now = pane::Clock::seconds();
    // With 90 seconds at time 1000, a countdown stores 1090 and a count up 910. At 1010,
    // getLastSecs returns 80 or -100; the latter is negated for display.
    base_ = mode == kCountDown ? now + seconds : now - seconds;
    schedule(&TimeCountCtl::updateSecs, 1);
    updateSecs(0);
}

int64_t TimeCountCtl::getLastSecs() const {
    return base_ - pane::Clock::seconds();
}

void TimeCountCtl::updateSecs(float) {
    if (mode_ == kCountUp) {
        SetSecsLabel(-getLastSecs());
    } else if (const int64_t left = getLastSecs(); left > 0) {
        SetSecsLabel(left);
    } else {
        // Stops the schedule before the listener runs, so a listener that restarts the control is
        // not undone.
        setSecs(0, kCountDown, TimeFormat_Clock);
        // A copy, because the listener may destroy the control together with listener_; no member
        // is used after the call.
        const pane::Link<> listener = listener_;
        listener();
    }
}

void TimeCountCtl::SetSecsLabel(int64_t seconds) {
    if (label_ && format_ >= TimeFormat_Clock && format_ <= TimeFormat_Seconds)
        label_->setText(TimeText(seconds, format_));
}

void TimeCountCtl::setColor(pane::Rgb color) {
    if (label_) label_->setColor(color);
}

} // namespace Hollowmere
