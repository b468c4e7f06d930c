#pragma once

#include "engine/object.h"

namespace pane {

class Node;

/** An action that changes a node over several frames. A running action retains its node. */
class Motion : public Object {
public:
    static constexpr int kNoTag = -1;

    Node* target() const { return target_; }
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    /** Called when the action begins to run, not when it is created. */
    virtual void start(Node* target) {
        target_ = target;
        ++run_;
    }
    virtual void step(float seconds) = 0;
    virtual bool done() const = 0;
    virtual void stop() {
        target_ = nullptr;
        ++run_;
    }
    /** Returns null for an action that can't be copied. */
    Motion* copy() override { return nullptr; }

protected:
    /** Changes whenever the action is started or stopped. An action that calls another action or a
     *  callback compares it afterwards: the call may have ended the calling action. */
    unsigned run() const { return run_; }

private:
    Node* target_ = nullptr; // retained by the runner
    unsigned run_ = 0;
    int tag_ = kNoTag;
};

/** Ends by itself after `duration` seconds. */
class Finite : public Motion {
public:
    float duration() const { return duration_; }
    void setDuration(float seconds) { duration_ = seconds < 0 ? 0 : seconds; }
    /** Returns null for an action that can't be reversed, such as a move "to" a point. */
    virtual Finite* reversed() { return nullptr; }

private:
    float duration_ = 0;
};

/** An action over time: `update` gets the progress from 0 to 1. The first step counts 0 seconds. */
class Span : public Finite {
public:
    bool init(float seconds) {
        setDuration(seconds);
        return true;
    }
    float elapsed() const { return elapsed_; }
    void setElapsed(float seconds) { elapsed_ = seconds; }
    void start(Node* target) override;
    void step(float seconds) override;
    bool done() const override { return stepped_ && elapsed_ >= duration(); }

private:
    float elapsed_ = 0;
    bool stepped_ = false;
};

/** An action without duration: `update` is called once. */
class Instant : public Finite {
public:
    bool init() { return true; }
    void start(Node* target) override;
    void step(float seconds) override;
    bool done() const override { return done_; }

private:
    bool done_ = false;
};

} // namespace pane
