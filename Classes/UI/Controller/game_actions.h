#pragma once

#include "engine/geometry.h"
#include "engine/motion.h"
#include "engine/node.h"
#include "framework/deferred_call.h"

#include <memory>

namespace Hollowmere {

/** Makes a deferred call within a sequence. Can't be copied. */
class InvokeAction : public pane::Instant {
public:
    /** Takes ownership of the call. */
    static InvokeAction* create(PYX::AsynchInvoke* call);
    static InvokeAction* create(PYX::Delegate<void()> call) {
        return create(new PYX::AsynchDelegate<void()>(std::move(call)));
    }
    bool init(PYX::AsynchInvoke* call);
    void update(float) override;

private:
    std::unique_ptr<PYX::AsynchInvoke> call_;
};

/** Sets the touch flags of its node within a sequence. */
class TouchFlagsAction : public pane::Instant {
public:
    static TouchFlagsAction* create(unsigned flags) {
        return pane::pooled<TouchFlagsAction>(flags);
    }
    bool init(unsigned flags);
    void update(float) override;
    pane::Finite* reversed() override { return create(flags_); }

private:
    unsigned flags_ = 0;
};

/** Removes another node from its parent within a sequence. */
class ReMoveChildAction : public pane::Instant {
public:
    static ReMoveChildAction* create(pane::Node* node) {
        return pane::pooled<ReMoveChildAction>(node);
    }
    bool init(pane::Node* node) {
        node_ = node;
        return true;
    }
    void update(float) override;

private:
    pane::Weak<pane::Node> node_;
};

/** The node runs the action after that time. Null is ignored. */
void runAfter(pane::Node& node, float seconds, pane::Finite* action);

/** An endless wiggle with pauses, to call the player's attention to a node. */
pane::Motion* callForAttention();

/** Makes a deferred call in every frame for a time. The caller owns the call. */
class TimeFunctionAction : public pane::Span {
public:
    static TimeFunctionAction* create(float seconds, PYX::AsynchInvoke* call) {
        return pane::pooled<TimeFunctionAction>(seconds, call);
    }
    bool init(float seconds, PYX::AsynchInvoke* call);
    void SetMethod(PYX::AsynchInvoke* call) { call_ = call; }
    void update(float progress) override;

private:
    PYX::AsynchInvoke* call_ = nullptr;
};

/** Changes the colour gradually. */
class TintColorAction : public pane::Span {
public:
    static TintColorAction* create(float seconds, pane::Rgb from, pane::Rgb to) {
        return pane::pooled<TintColorAction>(seconds, from, to);
    }
    bool init(float seconds, pane::Rgb from, pane::Rgb to);
    void update(float progress) override;
    pane::Finite* reversed() override { return create(duration(), to_, from_); }
    pane::Motion* copy() override { return create(duration(), from_, to_); }

private:
    pane::Rgb from_, to_;
};

} // namespace Hollowmere
