#pragma once

#include "engine/geometry.h"

#include <functional>

namespace Hollowmere {

/** How a dialog comes: it grows or shrinks to its size while it becomes visible. Only its picture
 *  does, so that taps and guides find everything in its place from the start. */
class Entrance {
public:
    static constexpr float kTime = 0.16f; // seconds

    Entrance() = default; // one that is over
    /** At first the picture has this size and this opacity, as shares of its own. */
    Entrance(float size, float opacity) : size_(size), opacity_(opacity), progress_(0) {}

    bool isOver() const { return progress_ >= 1; }
    void goOn(float seconds);
    /** Draws a dialog, which `visit` does, in the middle of its parent. */
    void draw(pane::Size parent, const std::function<void()>& visit) const;

private:
    float size_ = 1, opacity_ = 1;
    float progress_ = 1;
};

} // namespace Hollowmere
