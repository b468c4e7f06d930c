#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/time_text.h"
#include "engine/geometry.h"

namespace Hollowmere {

class CTTFLabel;

/** Counts seconds down to zero, or up. It uses the wall clock, so a pause of the game does not stop
 *  it. */
class TimeCountCtl : public CommonNode {
public:
    enum Mode : int32_t { kCountUp = 0, kCountDown = 1 };

    /** Called when its label exists. */
    bool onAfterChildPrepared();

    /** Restarts the control; 0 only shows zero. */
    void setSecs(unsigned seconds, Mode mode, TimeFormat format);
    /** The remaining seconds of a countdown. */
    int64_t getLastSecs() const;
    /** Called when a countdown ends; the listener may destroy the control. */
    void setListener(pane::Link<> listener) { listener_ = listener; }
    pane::Rgb layoutColor() const { return labelColor_; }
    void setColor(pane::Rgb color);

private:
    void updateSecs(float);
    void SetSecsLabel(int64_t seconds);

    pane::Rgb labelColor_;
    pane::Weak<CTTFLabel> label_;
    int64_t base_ = 0; // the end of a countdown, else the start; seconds since the epoch
    Mode mode_ = kCountUp;
    TimeFormat format_ = TimeFormat_Clock;
    pane::Link<> listener_;
};

} // namespace Hollowmere
