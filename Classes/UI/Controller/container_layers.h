#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/scroll.h"
#include "engine/sheet.h"

namespace Hollowmere {

class CommonLabel;

/** Arranges its children and takes the size that they need. The first child is at the top or on the
 *  left. */
class LinearLayoutLayer : public pane::Sheet, public UITagProtocol {
public:
    static LinearLayoutLayer* create() { return pane::pooled<LinearLayoutLayer>(); }

    /** Vertical means a column and Horizontal a row. Both means columns that wrap at the layer's
     *  height, None means rows that wrap at its width. */
    virtual void setDirection(pane::ScrollDirection direction);
    /** The gaps between columns and between rows. */
    void setSpacing(pane::Size spacing);
    /** Arranges the children at once; otherwise this happens before the next drawing. */
    virtual void Relayout();

    using Sheet::addChild;
    void setContentSize(pane::Size size) override;
    void addChild(pane::Node* child, int z, int tag) override;
    void removeChild(pane::Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    void sortChildren() override;

private:
    pane::Size spacing_;
    pane::Size limit_ = contentSize(); // size at which lines wrap
    pane::ScrollDirection direction_ = pane::ScrollDirection::Vertical;
    bool dirty_ = false;
};

/** Clips its children to its own rectangle. */
class CommonClipLayer : public pane::Sheet, public UITagProtocol {
public:
    CommonClipLayer();
    static CommonClipLayer* create() { return pane::pooled<CommonClipLayer>(); }
    void visit() override;
};

/** A scroll view that starts at the top of its content. */
class CommonScrollLayer : public pane::ScrollView, public UITagProtocol {
public:
    /** Sets the height that a text in it needs, and makes all of it scrollable. */
    void fitText(CommonLabel& text);
    void setContentSize(pane::Size size) override;
    void updateDefaultOffset();
};

/** Shows one of several layers. */
class CommonMultiLayer : public pane::MultiSheet, public UITagProtocol {};

} // namespace Hollowmere
