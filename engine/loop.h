#pragma once

#include "engine/object.h"
#include "engine/timers.h"
#include "engine/touch.h"
#include "engine/view.h"

#include <vector>

namespace pane {

class MotionRunner;
class Node;
class Screen;

/** Runs the game, one pass for each frame: actions, timers (which also handle packets), finished
 *  image loads, the screen change, drawing, and the release of autoreleased objects. Events of the
 *  host are handled before a pass.
 *
 *  A screen change takes effect at its place in the pass; until then the old screen is the running
 *  one. After `end`, the next pass shuts everything down instead. */
class Loop {
public:
    static Loop& shared();
    /** Destroys the present loop and creates a new one, for tests. */
    static void reset();

    void run(Screen* first);
    void replace(Screen* screen);
    /** Also removes the screens below the running one. */
    void replaceAll(Screen* screen);
    void push(Screen* screen);
    void pop();
    Screen* runningScreen() const { return running_; }
    /** Whether this pass replaces the running screen. */
    bool changesScreen() const { return !runsNext(running_); }

    Size windowSize() const { return view_->designSize(); }
    Vec2 visibleOrigin() const { return view_->visibleOrigin(); }
    Size visibleSize() const { return view_->visibleSize(); }
    /** Converts between view points (y downward) and design points (y upward), both ways. */
    Vec2 flip(Vec2 point) const { return {point.x, windowSize().height - point.y}; }

    View& view() { return *view_; }
    Timers& timers() { return *timers_; }
    MotionRunner& motions() { return *motions_; }
    qkNativeTouchDispatcher* getNativeTouchDispatcher() const { return dispatcher_; }
    /** Retains the new dispatcher; all touches of the old one are cancelled first. */
    void setNativeTouchDispatcher(qkNativeTouchDispatcher* dispatcher);

    /** What is drawn on the bars around the design, above every screen. Null: they are black. */
    void setMargins(Node* margins);

    double frameInterval() const { return frameInterval_; }
    void setFrameInterval(double seconds);
    /** The time while the animation was stopped does not count. */
    void startAnimating();
    void stopAnimating() { animating_ = false; }
    bool animating() const { return animating_; }
    void purgeCachedData();
    void end() { endRequested_ = true; }
    bool ended() const { return ended_; }

    /** Runs one pass. `seconds` is the time since the last; the host waits and swaps buffers. */
    void pass(float seconds);
    /** Runs only the drawing of a pass. */
    void draw();

private:
    Loop();
    ~Loop();
    bool runsNext(const Screen* screen) const;
    void changeScreen();
    void visitAll();
    void purge();

    std::unique_ptr<View> view_;
    std::unique_ptr<Timers> timers_;
    std::unique_ptr<MotionRunner> motions_;
    Own<qkNativeTouchDispatcher> dispatcher_;
    std::vector<Own<Screen>> screens_; // the last one is on stage, or will be after the next change
    Screen* running_ = nullptr;
    std::vector<Own<Screen>> leaving_;
    Own<Node> margins_;
    double frameInterval_ = 1 / 60.0;
    bool animating_ = true;
    unsigned filesSeen_ = 0; // of all textures, when the last frame was drawn
    bool skipsTime_ = false;
    bool endRequested_ = false;
    bool ended_ = false;
};

} // namespace pane
