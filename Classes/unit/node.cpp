/*
 * Ends objects in two phases and carries both down a tree of nodes. Destroy marks an object and
 * runs OnDestroy once; its next update, or for a child that of its parent, runs OnFinalDestroy.
 * Parents hold shared pointers to their children, which refer back with a raw pointer that is
 * reset whenever the link ends.
 */
#include "Classes/unit/node.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

void QVObject::Destroy() {
    if (lifeState_ != kAlive) return;
    lifeState_ = kDestroying;
    OnDestroy();
}

void QVObject::update(float) {
    if (lifeState_ != kDestroying) return;
    lifeState_ = kFinished;
    OnFinalDestroy();
}

QVNode::~QVNode() {
    // A child may outlive this node through another shared pointer, and its raw parent pointer
    // would then dangle.
    for (const auto& child : children_) child->parent_ = nullptr;
}

bool QVNode::AddChild(const std::shared_ptr<QVNode>& child) {
    if (!child || child->parent_) return false;
    child->parent_ = this;
    children_.insert(children_.begin(), child);
    OnAddChild(child);
    return true;
}

void QVNode::DeleteChild(QVNode* child) {
    if (!child || child->parent_ != this) return;
    const auto place = std::find_if(children_.begin(), children_.end(),
                                    [=](const auto& each) { return each.get() == child; });
    // Keeps the child alive past the erase, which may drop its last shared pointer, for the lines
    // below.
    const auto held = *place;
    children_.erase(place);
    child->parent_ = nullptr;
    OnDelChild(child);
}

// Callbacks may change the list, so copies are used.

void QVNode::ClearAllChild() {
    const auto children = std::exchange(children_, {});
    for (const auto& child : children) child->parent_ = nullptr;
    for (const auto& child : children) {
        child->Destroy();
        child->OnFinalDestroy();
    }
}

void QVNode::update(float seconds) {
    QVObject::update(seconds);
    if (get_LifeState() == kFinished || children_.empty()) return;
    const auto children = children_;
    for (const auto& child : children) {
        if (child->get_LifeState() == kAlive) {
            child->update(seconds);
        } else if (child->get_LifeState() == kDestroying) {
            // A child that gets marked during its own update above is finished in the next one.
            child->OnFinalDestroy();
            DeleteChild(child.get());
        }
    }
}

void QVNode::OnDestroy() {
    const auto children = children_;
    for (const auto& child : children) child->Destroy();
}

void QVNode::OnFinalDestroy() {
    ClearAllChild();
}

} // namespace Hollowmere
