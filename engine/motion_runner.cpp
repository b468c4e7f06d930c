/*
 * Keeps the running actions in a roster, steps them each frame and ends those that are done.
 * Actions may add or remove others while the roster is being walked, so the code works with
 * indexes and looks entries up again after a call. An active entry holds a reference to its node;
 * a paused one doesn't.
 */
#include "engine/motion_runner.h"

#include "engine/node.h"
#include "engine/roster.h"

namespace pane {

namespace {

struct Running {
    Node* target = nullptr; // retained, unless the action is paused
    Own<Motion> motion;
    bool paused = false;
};

} // namespace

struct MotionRunner::Table {
    Roster<Running> running;

    // The entry is taken out before stop(), so that code called from there doesn't end it twice.
    // The node is given back last, because stop() may still use it.
    void end(size_t index) {
        const Running ended = running.take(index);
        ended.motion->stop();
        ended.motion->keepForThisFrame(); // a callback of this action may have ended it
        if (!ended.paused) ended.target->autorelease();
    }
    void setPaused(Node* target, bool paused) {
        running.walk(target, [&](size_t i) {
            // An unchanged state is skipped, which keeps retain() and autorelease() in balance.
            if (std::exchange(running[i].paused, paused) == paused) return;
            if (paused)
                target->autorelease();
            else
                target->retain();
        });
    }
};

MotionRunner::MotionRunner() : table_(std::make_unique<Table>()) {}

MotionRunner::~MotionRunner() {
    removeAll();
}

void MotionRunner::add(Motion* motion, Node* target, bool paused) {
    if (!motion || !target) return;
    // An action has one target and one state, so it leaves its old entry before it starts again.
    remove(motion);
    if (!paused) target->retain();
    table_->running.add({target, motion, paused});
    motion->start(target);
}

void MotionRunner::remove(Motion* motion) {
    if (!motion) return;
    table_->running.walk(motion->target(), [&](size_t i) {
        if (table_->running[i].motion == motion) table_->end(i);
    });
}

void MotionRunner::removeByTag(Node* target, int tag) {
    remove(byTag(target, tag));
}

void MotionRunner::removeAll(Node* target) {
    table_->running.walk(target, [&](size_t i) { table_->end(i); });
}

void MotionRunner::removeAll() {
    table_->running.walk([&](size_t i) { table_->end(i); });
}

Motion* MotionRunner::byTag(const Node* target, int tag) const {
    if (!table_->running.has(target)) return nullptr;
    for (const Running& running : table_->running.entries())
        if (running.target == target && running.motion->tag() == tag) return running.motion;
    return nullptr;
}

int MotionRunner::count(const Node* target) const {
    return table_->running.count(target);
}

void MotionRunner::pause(Node* target) {
    table_->setPaused(target, true);
}

void MotionRunner::resume(Node* target) {
    table_->setPaused(target, false);
}

void MotionRunner::step(float seconds) {
    table_->running.walk([&](size_t i) {
        if (table_->running[i].paused) return;
        // Holds the action during its step, which may remove its entry.
        const Own<Motion> motion = table_->running[i].motion;
        if (!motion->done()) motion->step(seconds);
        // The step may have ended this entry, or started the same action again in another entry.
        if (table_->running[i].motion == motion && motion->done()) table_->end(i);
    });
}

void MotionRunner::runFree(Motion* motion) {
    // The entry's reference keeps the new node alive until the action ends.
    add(motion, Node::create(), false);
}

} // namespace pane
