#pragma once

#include "engine/geometry.h"
#include "engine/touch.h"

namespace pane {

/** Both show more than the design around it. Fit leaves bars where nothing is painted. */
enum class Resolution { Fill = 1, Fit = 2 };

/** The drawing surface: maps frame pixels to design points and passes on touches and keys.
 *
 *  The frame at the time of `setDesign` decides how much is visible around the design. Later frames
 *  show the same, larger or smaller, because open dialogs keep their layout. */
class View {
public:
    static constexpr int kMostTouches = 8;

    void setFrameSize(Size pixels);
    void setDesign(Size points, Resolution policy);

    Size frameSize() const { return frame_; }
    Size designSize() const { return design_; }
    Resolution policy() const { return policy_; }
    float scale() const { return scale_; } // pixels per point
    /** The design, in pixels. */
    Rect viewport() const { return viewport_; }
    Vec2 visibleOrigin() const;
    Size visibleSize() const { return visible_; }
    /** Converts a rectangle from design points to pixels (origin at the bottom left). */
    Rect toPixels(const Rect& points) const;

    /** Touches in frame pixels, y downward; ids are small and reused. */
    void touchesBegin(int count, const int ids[], const float xs[], const float ys[]);
    void touchesMove(int count, const int ids[], const float xs[], const float ys[]);
    void touchesEnd(int count, const int ids[], const float xs[], const float ys[]);
    void touchesCancel(int count, const int ids[], const float xs[], const float ys[]);
    /** Android key codes: 4 back, 82 menu; false for every other. */
    bool keyDown(int code);

    void setDispatcher(qkNativeTouchDispatcher* dispatcher) { dispatcher_ = dispatcher; }

private:
    using Entry = void (qkNativeTouchDispatcher::*)(int, int[], float[], float[]);
    void passOn(Entry entry, int count, const int ids[], const float xs[], const float ys[]);
    void arrange();

    Size frame_{1280, 720};
    Size design_{1280, 720};
    Size visible_ = design_;
    Resolution policy_ = Resolution::Fill;
    float scale_ = 1;
    Rect viewport_{0, 0, 1280, 720};
    qkNativeTouchDispatcher* dispatcher_ = nullptr;
};

} // namespace pane
