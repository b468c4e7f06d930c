#pragma once

#include "engine/geometry.h"
#include "engine/image.h"

#include <functional>

namespace host {

/** Runs the game without a window, for tests: with chosen time steps, simulated touches (in frame
 *  pixels, y downward), keys and text. The clock advances with the frames; nothing sleeps. */
class Offscreen {
public:
    explicit Offscreen(int width = 1280, int height = 720);
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    static constexpr double kFrameSeconds = 1 / 30.0;

    /** Runs frames without drawing pixels, which would take most of the time. `picture` draws. */
    void frames(int count, double seconds = kFrameSeconds);
    void drawnFrame(double seconds = kFrameSeconds);
    /** Runs frames until `done` returns true; other threads get real time to work. False after the
     *  time limit. */
    bool until(const std::function<bool()>& done, double realSeconds = 60);
    bool untilLoaded(double realSeconds = 60);

    void press(float x, float y, int finger = 0);
    void move(float x, float y, int finger = 0);
    void release(int finger = 0);
    void tap(float x, float y);
    void drag(pane::Vec2 from, pane::Vec2 to, int steps = 8);
    void back();
    void type(const char* text);

    pane::Image picture();
    bool save(const char* pngPath);

private:
    struct Surface;

    Surface* surface_;
    pane::Vec2 fingers_[8];
};

} // namespace host
