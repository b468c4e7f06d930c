/*
 * Motion steps that nodes run: deferred calls, touch flags, removal of a node, a wiggle and a
 * colour change. The instant ones ignore the argument of update, while the two spans compute from
 * it how far they have come. create builds a pooled object through init, which only stores what
 * update uses later.
 */
#include "Classes/UI/Controller/game_actions.h"

#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/node.h"
#include "engine/tinted.h"

#include <algorithm>

namespace Hollowmere {

InvokeAction* InvokeAction::create(PYX::AsynchInvoke* call) {
    return pane::pooled<InvokeAction>(call);
}

bool InvokeAction::init(PYX::AsynchInvoke* call) {
    call_.reset(call);
    return true;
}

void InvokeAction::update(float) {
    const pane::Own<InvokeAction> held = this; // the call may destroy the node and its actions
    if (call_) call_->Invoke();
}

bool TouchFlagsAction::init(unsigned flags) {
    flags_ = flags;
    return true;
}

void TouchFlagsAction::update(float) {
    target()->setTouchFlags(flags_);
}

void ReMoveChildAction::update(float) {
    // The pointer is weak, so a node that was destroyed before this step is simply skipped.
    if (node_) node_->removeFromParent();
}

void runAfter(pane::Node& node, float seconds, pane::Finite* action) {
    if (action) node.run(pane::Sequence::create({pane::delay(seconds), action}));
}

pane::Motion* callForAttention() {
    std::vector<pane::Finite*> steps;
    // Eight turns of 0.05 s take 0.4 s and end at 0 degrees, so the node rests upright during the
    // pause.
    for (float degrees : {-20, 0, 20, 0, -20, 0, 20, 0})
        steps.push_back(pane::rotateTo(0.05f, degrees));
    steps.push_back(pane::delay(1));
    return pane::Forever::create(pane::Sequence::create(steps));
}

bool TimeFunctionAction::init(float seconds, PYX::AsynchInvoke* call) {
    call_ = call;
    return Span::init(seconds);
}

void TimeFunctionAction::update(float progress) {
    // Set before the call, so that the call finds the current time, which never runs back:
    // progress 0.25 of 2 s gives at least 0.5.
    setElapsed(std::max(elapsed(), progress * duration()));
    if (call_) call_->Invoke();
}

bool TintColorAction::init(float seconds, pane::Rgb from, pane::Rgb to) {
    from_ = from;
    to_ = to;
    return Span::init(seconds);
}

void TintColorAction::update(float progress) {
    const auto mix = [progress](uint8_t from, uint8_t to) {
        // The difference is signed, so a channel can also fall: 200 to 100 at 0.25 gives 175.
        return uint8_t(int(from + (int(to) - from) * progress));
    };
    if (auto* tinted = dynamic_cast<pane::Tinted*>(target()))
        tinted->setColor({mix(from_.r, to_.r), mix(from_.g, to_.g), mix(from_.b, to_.b)});
}

} // namespace Hollowmere
