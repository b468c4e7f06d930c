#pragma once

#include "engine/node.h"
#include "engine/sheet.h"

namespace pane {

enum class ScrollDirection { None = -1, Horizontal = 0, Vertical = 1, Both = 2 };

/** A view onto a larger container. Children are added to the container, and the content size is the
 *  container's; anchor, hit test and clipping use the view size. */
class ScrollView : public Sheet {
public:
    ScrollView();
    static ScrollView* create(Size viewSize, Node* container = nullptr);
    virtual bool init(Size viewSize, Node* container = nullptr);

    Size viewSize() const { return viewSize_; }
    virtual void setViewSize(Size size);
    Node* container() const { return container_; }
    void setContainer(Node* container);
    ScrollDirection direction() const { return direction_; }
    void setDirection(ScrollDirection direction) { direction_ = direction; }
    /** The container's position. The new value is not limited to the valid range. */
    Vec2 contentOffset() const;
    virtual void setContentOffset(Vec2 offset, bool animated = false);
    void setContentOffset(Vec2 offset, float seconds);
    /** Scrolls by notches of a mouse wheel; positive ones show what is further up or left. */
    virtual void turnWheel(float notches);
    Vec2 minOffset() const;
    Vec2 maxOffset() const;

    using Sheet::addChild;
    void addChild(Node* child, int z, int tag) override;
    void removeChild(Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    Size contentSize() const override;
    void setContentSize(Size size) override;
    Rect boundingBox() const override;
    void visit() override;
    unsigned qkOnNativeTouchEvent(Vec2 point, unsigned event, Touch* touch) override;

protected:
    bool dragging_ = false;
    bool moved_ = false;
    Vec2 distance_; // of the last drag step; decreases after the release
    Vec2 snapTarget_;
    virtual void runOut(float seconds);
    Vec2 clamped(Vec2 offset) const;
    /** How far the finger has moved, in this view's points: dialogs may be drawn enlarged. */
    Vec2 stepOf(const Touch& touch) const {
        return toLocal(touch.location()) - toLocal(touch.previousLocation());
    }

private:
    Size viewSize_;
    Node* container_ = nullptr; // a child
    ScrollDirection direction_ = ScrollDirection::Both;
    int64_t lastDrag_ = 0; // milliseconds
    Vec2 glideTarget_;
};

} // namespace pane
