#pragma once

#include "engine/object.h"

#include <memory>

namespace pane {

/** Calls objects after a time, once or repeatedly.
 *
 *  `repeat` r gives r + 1 calls. Interval 0 means every frame. A timer is called at most once in a
 *  pass, with the seconds since its last call; its first step counts 0 seconds. Scheduling the same
 *  target and function again replaces the old timer, also during its own call. Targets other than
 *  nodes are retained until their timers have ended. */
class Timers {
public:
    static constexpr unsigned kForever = ~0u;
    using Function = Callback<float>;

    Timers();
    ~Timers();

    void schedule(Object* target, Function function, float interval, unsigned repeat, float delay,
                  bool paused);
    template <class T>
    void schedule(T* target, void (T::*function)(float), float interval, unsigned repeat,
                  float delay, bool paused) {
        schedule(static_cast<Object*>(target), static_cast<Function>(function), interval, repeat,
                 delay, paused);
    }
    void unschedule(Object* target, Function function);
    void scheduleUpdate(Object* target, bool paused);
    void unscheduleUpdate(Object* target);
    void unscheduleAll(Object* target);
    void unscheduleAll();
    void pause(Object* target);
    void resume(Object* target);

    /** Applies to timers, updates and actions alike. */
    float timeScale() const { return timeScale_; }
    void setTimeScale(float scale) { timeScale_ = scale; }

    void step(float seconds);

private:
    struct Table;
    std::unique_ptr<Table> table_;
    float timeScale_ = 1;
};

} // namespace pane
