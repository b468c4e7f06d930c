/*
 * Keeps the scene tree, places and draws it, and hands the nodes' motions and timers to the loop.
 * A parent holds one reference to a child from `addChild` until `takeOut` or the destructor gives
 * it back. Setters only mark the transform or the child order as stale; `toParent` and
 * `sortChildren` do the work when the result is next needed. `enter` and `exit` carry the running
 * state down the tree. Callbacks in them may change the tree, so their loops go over retained
 * copies and check the parent again.
 */
#include "engine/node.h"

#include "engine/canvas.h"
#include "engine/loop.h"
#include "engine/motion_runner.h"
#include "framework/log.h"

#include <algorithm>
#include <cmath>

namespace pane {

namespace {

// Order among equal z values. 64 bits, because moving units are inserted again in every frame.
uint64_t arrivals = 0;

float radians(float degrees) {
    return degrees * 3.14159265f / 180;
}

// Refusing ancestors keeps the tree free of cycles, in which a walk up through the parents would
// never end.
bool isSelfOrAncestor(const Node* candidate, const Node* node) {
    for (; node; node = node->parent())
        if (node == candidate) return true;
    return false;
}

/** A copy that retains the children, because callbacks may change the list. */
std::vector<Own<Node>> held(const std::vector<Node*>& children) {
    return {children.begin(), children.end()};
}

} // namespace

Node::Node() = default;

Node::~Node() {
    for (Node* child : children_) child->parent_ = nullptr; // first: one may destroy another
    for (Node* child : children_) child->release();
    stopAllMotions();
    unscheduleAll();
}

Node* Node::create() {
    return pooled<Node>();
}

void Node::addChild(Node* child) {
    if (child) addChild(child, child->z(), child->tag());
}

void Node::addChild(Node* child, int z) {
    if (child) addChild(child, z, child->tag());
}

void Node::addChild(Node* child, int z, int tag) {
    if (!child || isSelfOrAncestor(child, this)) {
        PYX::Log("A node can't be added to itself, and nothing can't be added");
        return;
    }
    // Leaving the old parent runs callbacks; this reference keeps the child alive until the new
    // parent has retained it.
    const Own<Node> held = child;
    if (Node* before = child->parent_) {
        PYX::Log("The node with tag %d moves from one parent to another", child->tag());
        // Without clean-up, motions and timers survive the move: `exit` pauses them and `enter`
        // resumes them if the new parent runs.
        before->removeChild(child, false);
        if (child->parent_) return; // `exit` has added the child to another parent
    }
    child->retain();
    child->parent_ = this;
    child->setTag(tag);
    child->z_ = z;
    child->arrival_ = ++arrivals;
    children_.push_back(child);
    childOrderDirty_ = true;
    // Comes last, because `enter` may run code that changes the tree again and must find the child
    // fully linked.
    if (running_) child->enter();
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child && child->parent_ == this) takeOut(child, cleanup);
}

// The child still has its parent during `exit` and `cleanup`; the link is cut afterwards, unless
// those calls have already moved the child.
void Node::takeOut(Node* child, bool cleanup) {
    const Own<Node> held = child;
    if (child->running_) child->exit();
    if (cleanup) child->cleanup();
    const auto place = std::find(children_.begin(), children_.end(), child);
    if (place == children_.end()) { // a callback has moved it elsewhere, perhaps before `exit`
        // If the child was added to a running parent before the base `exit` ran, that call has
        // stopped it there, so it is entered again.
        if (child->parent_ && child->parent_->running_ && !child->running_) child->enter();
        return;
    }
    children_.erase(place);
    child->parent_ = nullptr;
    child->autorelease(); // the release is delayed because the child itself may be the caller
}

void Node::removeChildByTag(int tag, bool cleanup) {
    removeChild(childByTag(tag), cleanup);
}

void Node::removeAllChildren(bool cleanup) {
    for (const Own<Node>& child : held(children_))
        if (child->parent_ == this) takeOut(child, cleanup);
}

void Node::removeFromParent(bool cleanup) {
    if (parent_) parent_->removeChild(this, cleanup);
}

Node* Node::childByTag(int tag) const {
    for (Node* child : children_)
        if (child->tag() == tag) return child;
    return nullptr;
}

void Node::reorderChild(Node* child, int z) {
    if (child && child->parent_ == this) child->setZ(z);
}

// Even an equal z brings a new arrival number and puts the node last among its equals: with
// arrivals 5 and 7 at z 0, setting 0 on the first gives it 8, so it is drawn after the other.
void Node::setZ(int z) {
    z_ = z;
    arrival_ = ++arrivals;
    if (parent_) parent_->childOrderDirty_ = true;
}

void Node::sortChildren() {
    if (!std::exchange(childOrderDirty_, false)) return;
    std::sort(children_.begin(), children_.end(), [](const Node* one, const Node* other) {
        return one->z_ != other->z_ ? one->z_ < other->z_ : one->arrival_ < other->arrival_;
    });
}

void Node::setPosition(Vec2 position) {
    position_ = position;
    transformDirty_ = true;
}

void Node::setAnchor(Vec2 fraction) {
    anchor_ = fraction;
    transformDirty_ = true;
}

void Node::setIgnoresAnchorForPosition(bool ignores) {
    ignoresAnchor_ = ignores;
    transformDirty_ = true;
}

void Node::setContentSize(Size size) {
    contentSize_ = size;
    transformDirty_ = true;
}

void Node::setScaleX(float scale) {
    scaleX_ = scale;
    transformDirty_ = true;
}

void Node::setScaleY(float scale) {
    scaleY_ = scale;
    transformDirty_ = true;
}

void Node::setScale(float scale) {
    setScaleX(scale);
    setScaleY(scale);
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    transformDirty_ = true;
}

void Node::setSkew(Vec2 degrees) {
    skew_ = degrees;
    transformDirty_ = true;
}

// Scales, then skews, then rotates, since the right factor acts first; the shift then brings the
// anchor to the pivot. With content 100 by 50, anchor 0.5 each way, scale 2 and position (200,
// 100), the anchor point (50, 25) becomes (100, 50), so the corner lands at (100, 50). If the
// anchor is ignored for the position, the pivot is (250, 125) and the corner (150, 75).
const Affine& Node::toParent() const {
    if (!std::exchange(transformDirty_, false)) return toParent_;
    const Vec2 anchor = anchorInPoints();
    Affine m{scaleX_, 0, 0, scaleY_, 0, 0};
    if (skew_ != Vec2{})
        m = Affine{1, std::tan(radians(skew_.y)), std::tan(radians(skew_.x)), 1, 0, 0} * m;
    if (rotation_ != 0) {
        const float cosine = std::cos(radians(rotation_)), sine = std::sin(radians(rotation_));
        m = Affine{cosine, -sine, sine, cosine, 0, 0} * m;
    }
    const Vec2 pivot = ignoresAnchor_ ? position_ + anchor : position_;
    const Vec2 corner = pivot - m.apply(anchor);
    m.tx = corner.x;
    m.ty = corner.y;
    return toParent_ = m;
}

Affine Node::worldTransform() const {
    Affine result = toParent();
    for (const Node* node = parent_; node; node = node->parent_) result = node->toParent() * result;
    return result;
}

Vec2 Node::toWorld(Vec2 local) const {
    return worldTransform().apply(local);
}

Vec2 Node::toLocal(Vec2 world) const {
    return worldTransform().inverse().apply(world);
}

Rect Node::boundingBox() const {
    return toParent().apply(Rect({}, contentSize()));
}

// `running_` is set first, so `addChild` enters a child that a callback adds; the copy below lacks
// it, so it isn't entered twice. Once a callback takes this node off stage, no further child is
// entered.
void Node::enter() {
    running_ = true;
    Loop::shared().motions().resume(this);
    Loop::shared().timers().resume(this);
    if (children_.empty()) return;
    for (const Own<Node>& child : held(children_))
        if (child->parent_ == this && running_) child->enter();
}

void Node::exit() {
    running_ = false;
    Loop::shared().motions().pause(this);
    Loop::shared().timers().pause(this);
    if (children_.empty()) return;
    for (const Own<Node>& child : held(children_))
        if (child->parent_ == this && child->running_) child->exit();
}

void Node::cleanup() {
    stopAllMotions();
    unscheduleAll();
    if (children_.empty()) return;
    for (const Own<Node>& child : held(children_))
        if (child->parent_ == this) child->cleanup();
}

// The draw transform is shared, so it is put back for the next sibling. One index serves both
// loops and needs sorted children: with z values -1, 0 and 3 the order is -1, the node itself, 0,
// 3.
void Node::visit() {
    if (!visible_) return;
    const Affine outer = drawTransform();
    const Affine inner = outer * toParent();
    setDrawTransform(inner);
    if (!children_.empty()) sortChildren();
    size_t i = 0;
    for (; i < children_.size() && children_[i]->z_ < 0; ++i) children_[i]->visit();
    draw();
    for (; i < children_.size(); ++i) children_[i]->visit();
    setDrawTransform(outer);
}

void Node::draw() {
    if (!debugBorder_) return;
    const auto [width, height] = contentSize();
    // Five points make the four segments of the closed outline; the cross marks the local origin,
    // not the anchor.
    const float outline[] = {0, 0, width, 0, width, height, 0, height, 0, 0};
    const float cross[] = {-8, 0, 8, 0, 0, -8, 0, 8};
    setDrawColor(Rgba{255, 0, 255, 127});
    DrawLineStrips(outline, 4);
    setDrawColor(Rgba{0, 255, 0, 255});
    DrawLines(cross, 2);
}

// Off stage the motion is added paused, and `enter` resumes it.
Motion* Node::run(Motion* motion) {
    Loop::shared().motions().add(motion, this, !running_);
    return motion;
}

void Node::stopMotion(Motion* motion) {
    if (motion && motion->target() == this) Loop::shared().motions().remove(motion);
}

void Node::stopMotionByTag(int tag) {
    Loop::shared().motions().removeByTag(this, tag);
}

void Node::stopAllMotions() {
    Loop::shared().motions().removeAll(this);
}

Motion* Node::motionByTag(int tag) const {
    return Loop::shared().motions().byTag(this, tag);
}

int Node::runningMotions() const {
    return Loop::shared().motions().count(this);
}

void Node::scheduleUpdate() {
    Loop::shared().timers().scheduleUpdate(this, !running_);
}

void Node::unscheduleUpdate() {
    Loop::shared().timers().unscheduleUpdate(this);
}

void Node::unscheduleAll() {
    Loop::shared().timers().unscheduleAll(this);
}

void Node::schedule(Callback<float> function, float interval, unsigned repeat, float delay) {
    Loop::shared().timers().schedule(this, function, interval, repeat, delay, !running_);
}

void Node::unschedule(Callback<float> function) {
    Loop::shared().timers().unschedule(this, function);
}

} // namespace pane
