#pragma once

#include "engine/geometry.h"
#include "engine/object.h"
#include "engine/touch.h"

#include <vector>

namespace pane {

class Motion;

/** A node of the scene graph: position, rotation, scale, order among its siblings, and children.
 *
 *  The local space starts at the lower left corner of the content, whatever the anchor; the anchor
 *  (a fraction of the content) is the point that `position` places and about which the node rotates
 *  and scales. Children are drawn by z, equal ones in order of insertion, those below 0 behind the
 *  node itself. Callbacks may add, move and remove any node, even the calling one. */
class Node : public Object {
public:
    static constexpr int kNoTag = -1;

    Node();
    ~Node() override;
    static Node* create();
    bool init() { return true; }

    // Tree
    Node* parent() const { return parent_; }
    const std::vector<Node*>& children() const { return children_; }
    virtual void addChild(Node* child);
    virtual void addChild(Node* child, int z);
    virtual void addChild(Node* child, int z, int tag);
    /** With clean-up, the actions and timers of the subtree end; without, it can move elsewhere. */
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);
    void removeFromParent(bool cleanup = true);
    Node* childByTag(int tag) const;
    /** The child is then the last among children of equal z. */
    void reorderChild(Node* child, int z);
    int tag() const { return tag_; }
    virtual void setTag(int tag) { tag_ = tag; }
    int z() const { return z_; }
    void setZ(int z);

    // Place
    Vec2 position() const { return position_; }
    virtual void setPosition(Vec2 position);
    Vec2 anchor() const { return anchor_; }
    void setAnchor(Vec2 fraction);
    Vec2 anchorInPoints() const {
        return {anchor_.x * contentSize_.width, anchor_.y * contentSize_.height};
    }
    /** If true, `position` places the lower left corner; rotation and scale use the anchor. */
    bool ignoresAnchorForPosition() const { return ignoresAnchor_; }
    void setIgnoresAnchorForPosition(bool ignores);
    virtual Size contentSize() const { return contentSize_; } // without the node's scale
    virtual void setContentSize(Size size);
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    virtual void setScaleX(float scale);
    virtual void setScaleY(float scale);
    void setScale(float scale);
    float rotation() const { return rotation_; } // degrees, clockwise
    virtual void setRotation(float degrees);
    Vec2 skew() const { return skew_; }
    void setSkew(Vec2 degrees);
    bool visible() const { return visible_; }
    /** Called on every set, also with an equal value; dialogs override it to react. */
    virtual void setVisible(bool visible) { visible_ = visible; }

    const Affine& toParent() const;
    Affine worldTransform() const;
    Vec2 toWorld(Vec2 local) const;
    Vec2 toLocal(Vec2 world) const;
    virtual Rect boundingBox() const; // in the parent's space

    // Stage
    bool running() const { return running_; }
    virtual void enter();
    virtual void exit();
    virtual void cleanup();

    // Drawing
    virtual void sortChildren(); // before each drawing or hit test of a node with children
    virtual void visit();        // draws the subtree
    virtual void draw();         // draws only the node itself
    void setDebugBorder(bool shown) { debugBorder_ = shown; }

    // Touches
    unsigned touchFlags() const { return touchFlags_; }
    void setTouchFlags(unsigned flags) { touchFlags_ = flags; }
    /** Keeps the flags of the base class, without which the buttons inside get no touches. */
    void addTouchFlags(unsigned flags) { touchFlags_ |= flags; }
    /** How far the children's touches reach beyond this node, for a button on its rim. */
    void setTouchMargin(float points) { touchMargin_ = points; }
    /** The point is in this node's space. A result other than 0: the node takes the event. */
    virtual unsigned qkOnNativeTouchEvent(Vec2 point, unsigned event, Touch* touch);
    /** Called for events that the node has hooked at the touch dispatcher, wherever on the screen
     *  they happen. True stops a key event for all other nodes. */
    virtual bool hearEvent(Vec2 point, unsigned event) { return false; }
    Node* qkGetChildNodeFromPoint(Vec2 point, unsigned mask);
    Node* qkDisptchTouchEvent(Vec2 point, unsigned event, Touch* touch,
                              qkDisptchTouchMethod method);

    // Actions and timers wait while the node is off stage. See motion_runner.h and timers.h.
    Motion* run(Motion* motion);
    void stopMotion(Motion* motion);
    void stopMotionByTag(int tag);
    void stopAllMotions();
    Motion* motionByTag(int tag) const;
    int runningMotions() const;
    void scheduleUpdate();
    void unscheduleUpdate();
    template <class T>
    void schedule(void (T::*function)(float), float interval = 0);
    template <class T>
    void scheduleOnce(void (T::*function)(float), float delay);
    template <class T>
    void unschedule(void (T::*function)(float));
    void unscheduleAll();

protected:
    bool childOrderDirty() const { return childOrderDirty_; }

private:
    void takeOut(Node* child, bool cleanup);
    void schedule(Callback<float> function, float interval, unsigned repeat, float delay);
    void unschedule(Callback<float> function);

    Node* parent_ = nullptr;
    std::vector<Node*> children_;
    Vec2 position_, anchor_, skew_;
    Size contentSize_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0;
    int tag_ = kNoTag;
    int z_ = 0;
    Rect touchBox() const; // in the parent's space
    unsigned touchFlags_ = 0;
    float touchMargin_ = 0;
    uint64_t arrival_ = 0;
    mutable Affine toParent_;
    mutable bool transformDirty_ = true;
    bool ignoresAnchor_ = false;
    bool visible_ = true;
    bool running_ = false;
    bool childOrderDirty_ = false;
    bool debugBorder_ = false;
};

template <class T>
void Node::schedule(void (T::*function)(float), float interval) {
    schedule(static_cast<Callback<float>>(function), interval, ~0u, 0);
}
template <class T>
void Node::scheduleOnce(void (T::*function)(float), float delay) {
    schedule(static_cast<Callback<float>>(function), 0, 0, delay);
}
template <class T>
void Node::unschedule(void (T::*function)(float)) {
    unschedule(static_cast<Callback<float>>(function));
}

} // namespace pane
