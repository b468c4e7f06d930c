#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

namespace pane {
class Node;

/** One finger; the object is reused for later gestures. `previous` is the point of the last
 *  delivered event. */
class Touch : public Object {
public:
    int id = 0;
    Vec2 current; // view points, y downward
    Vec2 previous;

    Vec2 location() const;         // y upward
    Vec2 previousLocation() const; // y upward
};
} // namespace pane

/** The events that a node can receive, one bit each; a node's touch flags say which it takes. */
enum NativeTouchEvent : unsigned {
    kTouchClick = 0x1,
    kTouchDoubleClick = 0x2,
    kTouchSlide = 0x4,
    kTouchSlideEnd = 0x8,
    kTouchHeld = 0x10,
    kTouchLongPress = 0x20,
    kTouchMovedAfterLongPress = 0x40,
    kTouchDrag = 0x80,
    kTouchDragEnd = 0x100,
    kTouchPress = 0x200,
    kTouchPressMove = 0x400,
    kTouchLeave = 0x800,
    kKeyBack = 0x100000,
    kKeyMenu = 0x200000,

    // Used only in touch flags
    kTouchReachable = 0x20000000, // without it the hit test skips the node and its subtree
    kTouchChildren = 0x40000000,  // the hit test descends into the children
};

enum qkDisptchTouchMethod { kChildrenFirst = 0, kSelfFirst = 1 };

/** Receives the raw touches (view points, y downward) and keys of the view. */
class qkNativeTouchDispatcher : public pane::Object {
public:
    virtual void handleTouchesBegin(int count, int ids[], float xs[], float ys[]) = 0;
    virtual void handleTouchesMove(int count, int ids[], float xs[], float ys[]) = 0;
    virtual void handleTouchesEnd(int count, int ids[], float xs[], float ys[]) = 0;
    /** A count of 0 cancels all touches. */
    virtual void handleTouchesCancel(int count, int ids[], float xs[], float ys[]) = 0;
    /** 1 back, 2 menu. */
    virtual void handleKeypad(int key) = 0;
    /** The node gets every event in the mask before all others, through its `hearEvent`. */
    virtual void hookEvents(pane::Node* node, unsigned mask) = 0;
    virtual void unhookEvents(pane::Node* node) = 0;
};
