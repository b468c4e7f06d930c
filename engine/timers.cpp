/*
 * Keeps a list of timers and, on each step, adds the passed time to those that aren't paused and
 * calls the ones that are due. schedule() first ends a timer with the same target and function,
 * then adds the new one. Every way of ending a timer goes through Table::end(), which also gives
 * back the reference that schedule() took.
 */
#include "engine/timers.h"

#include "engine/node.h"
#include "engine/roster.h"

#include <algorithm>

namespace pane {

namespace {

struct Timer {
    Object* target = nullptr;
    Timers::Function function = nullptr;
    float interval = 0;
    float due = 0; // seconds until the next call
    unsigned callsLeft = 0;
    bool kept = false;
    bool paused = false;
    bool stepped = false;
    float waited = 0;
    float sinceCall = 0;
};

} // namespace

struct Timers::Table {
    Roster<Timer> timers;

    void end(size_t index) {
        const Timer ended = timers.take(index);
        if (ended.kept) ended.target->autorelease();
    }
};

Timers::Timers() : table_(std::make_unique<Table>()) {}

Timers::~Timers() {
    unscheduleAll();
}

void Timers::schedule(Object* target, Function function, float interval, unsigned repeat,
                      float delay, bool paused) {
    if (!target || !function) return;
    Timer timer;
    timer.kept = !dynamic_cast<Node*>(target); // a node cancels its own timers
    // Retained before the old timer ends, because ending it gives up that timer's hold on the
    // target.
    if (timer.kept) target->retain();
    unschedule(target, function);
    timer.target = target;
    timer.function = function;
    timer.interval = interval;
    // A delay replaces the first interval: with interval 2 and delay 0.5 the calls come after 0.5,
    // 2.5 and 4.5 seconds.
    timer.due = delay > 0 ? delay : interval;
    // kForever is the largest unsigned value, so adding 1 to it would wrap to 0 calls.
    timer.callsLeft = repeat == kForever ? kForever : repeat + 1;
    timer.paused = paused;
    table_->timers.add(timer);
}

void Timers::unschedule(Object* target, Function function) {
    table_->timers.walk(target, [&](size_t i) {
        if (table_->timers[i].function == function) table_->end(i);
    });
}

void Timers::scheduleUpdate(Object* target, bool paused) {
    schedule(target, &Object::update, 0, kForever, 0, paused);
}

void Timers::unscheduleUpdate(Object* target) {
    unschedule(target, &Object::update);
}

void Timers::unscheduleAll(Object* target) {
    table_->timers.walk(target, [&](size_t i) { table_->end(i); });
}

void Timers::unscheduleAll() {
    table_->timers.walk([&](size_t i) { table_->end(i); });
}

void Timers::pause(Object* target) {
    table_->timers.walk(target, [&](size_t i) { table_->timers[i].paused = true; });
}

void Timers::resume(Object* target) {
    table_->timers.walk(target, [&](size_t i) { table_->timers[i].paused = false; });
}

void Timers::step(float seconds) {
    table_->timers.walk([&](size_t i) {
        Timer& timer = table_->timers[i];
        if (timer.paused) return;
        const float passed = std::exchange(timer.stepped, true) ? seconds : 0;
        timer.waited += passed;
        timer.sinceCall += passed;
        if (timer.waited < timer.due) return;

        // Time beyond the due point counts towards the next call, but at most one interval of it.
        // With interval 1, a wait of 1.3 carries over 0.3; a wait of 5 carries over 1, which gives
        // one more call in the next pass instead of four.
        timer.waited = std::min(timer.waited - timer.due, timer.interval);
        timer.due = timer.interval;
        const float sinceCall = std::exchange(timer.sinceCall, 0.f);
        const Function function = timer.function;
        // Function and target are copied out because the timer may be gone after end(), and the
        // callback may change the table. The owner keeps the target alive during the call.
        const Own<Object> target = timer.target;
        if (timer.callsLeft != kForever && --timer.callsLeft == 0) table_->end(i);
        (target.get()->*function)(sinceCall);
    });
}

} // namespace pane
