#pragma once

#include "engine/object.h"
#include "engine/timers.h"
#include "engine/touch.h"
#include "engine/view.h"

#include <vector>

namespace pane {

class MotionRunner;
class Screen;

/** Runs the game, one pass a frame: actions, timers (packets are handled there), finished image
 *  loads, the screen change, drawing, and the release of what was given up. Host events come
 * before.
 *
 * A screen change takes effect in its place in the frame; until then the old screen is the running
 * one. After `end`, the next pass takes everything down instead. */
class Loop {
public:
    static Loop& shared();
    /** Ends the present loop and makes a new one, for tests. */
    static void reset();

    void run(Screen* first);
    void replace(Screen* screen);
    /** Also what waits below goes. */
    void replaceAll(Screen* screen);
    void push(Screen* screen);
    void pop();
    Screen* runningScreen() const { return running_; }
    /** Whether another screen takes the stage in this pass. */
    bool changesScreen() const { return !runsNext(running_); }

    Size windowSize() const { return view_->designSize(); }
    Vec2 visibleOrigin() const { return view_->visibleOrigin(); }
    Size visibleSize() const { return view_->visibleSize(); }
    /** From view points (y downward) to y upward, and back. */
    Vec2 flip(Vec2 point) const { return {point.x, windowSize().height - point.y}; }

    View& view() { return *view_; }
    Timers& timers() { return *timers_; }
    MotionRunner& motions() { return *motions_; }
    qkNativeTouchDispatcher* getNativeTouchDispatcher() const { return dispatcher_; }
    /** Retains the new one; the old one first gets everything cancelled. */
    void setNativeTouchDispatcher(qkNativeTouchDispatcher* dispatcher);

    double frameInterval() const { return frameInterval_; }
    void setFrameInterval(double seconds);
    /** The time that has passed meanwhile does not count. */
    void startAnimating();
    void stopAnimating() { animating_ = false; }
    bool animating() const { return animating_; }
    void purgeCachedData();
    void end() { endRequested_ = true; }
    bool ended() const { return ended_; }

    /** One pass. `seconds` since the last one; the host sleeps and swaps. */
    void pass(float seconds);
    /** Only the drawing of a pass. */
    void draw();

private:
    Loop();
    ~Loop();
    bool runsNext(const Screen* screen) const;
    void changeScreen();
    void purge();

    std::unique_ptr<View> view_;
    std::unique_ptr<Timers> timers_;
    std::unique_ptr<MotionRunner> motions_;
    Own<qkNativeTouchDispatcher> dispatcher_;
    std::vector<Own<Screen>> screens_; // the last one is, or will be, on stage
    Screen* running_ = nullptr;
    std::vector<Own<Screen>> leaving_;
    double frameInterval_ = 1 / 60.0;
    bool animating_ = true;
    bool skipsTime_ = false;
    bool endRequested_ = false;
    bool ended_ = false;
};

} // namespace pane
