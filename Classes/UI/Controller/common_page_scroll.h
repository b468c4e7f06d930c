#pragma once

#include "Classes/UI/Controller/common_grid.h"
#include "engine/scroll.h"
#include "framework/delegate.h"

#include <climits>

namespace Hollowmere {

class CommonPage;

enum class GridScrollMode {
    Pages = 0, // snaps to whole pages, with dots
    Arrows = 1,
    Free = 2,
};

/** A scroll view over a row or a column of pages.
 *
 * Its pages are usually grids that it makes itself: callers add and remove units by one running
 * index over all pages. The first page is the leftmost or the topmost one. */
class CommonPageScroll : public pane::ScrollView, public UITagProtocol {
public:
    using GridAtt = Hollowmere::GridAtt;
    static constexpr unsigned kAppend = ~0u;
    static constexpr int kShowLast = -1;
    static constexpr int kKeepPlace = -2;

    CommonPageScroll();
    virtual bool initWithData(pane::ScrollDirection direction, GridScrollMode mode,
                              pane::Size pageInset, unsigned gap);
    GridScrollMode mode() const { return mode_; }

    /** Told the index of each page that is chosen. */
    PYX::MultDelegate<void(unsigned)> m_pageEvent;
    /** Of the pages that it makes from now on. */
    GridAtt gridAttributes;

    /** Dots below the view. They are its siblings, like the arrows. */
    void createPageCtl(float distance, const char* chosenImage, const char* otherImage,
                       pane::Size dotSize, unsigned gap);
    void createArrowImg(float distance, const char* leftOrUp, const char* rightOrDown,
                        pane::Size size);

    // Pages. Changes of pages and units move nothing: `placePages` does.
    virtual bool addPage(pane::Node* page, unsigned index, int tag, bool fit);
    virtual bool removePage(unsigned index);
    virtual bool removePageByTag(int tag);
    pane::Node* getPage(unsigned index) const;
    pane::Node* getPageByTag(int tag) const;
    unsigned getPageCounts() const { return unsigned(pages_.size()); }
    virtual void clear();
    /** Index kShowLast shows the end; kKeepPlace shows what showed before, as far as it is still
     *  there. With `shrink` lists end at their last unit. */
    virtual void placePages(bool placeUnits, bool shrink, int choose);
    virtual void updateInnerSize();

    // Units of the grid pages.
    static constexpr int kIndexAsTag = INT_MIN;
    /** With `place` everything is placed and the first page shows. The unit gets the tag: without
     * one of its own, the index at which it was added. */
    virtual bool addUnit(pane::Node* unit, unsigned index, bool fit, bool place,
                         int tag = kIndexAsTag);
    /** The units after it move up. */
    virtual bool removeUnit(unsigned index);
    pane::Node* getUnit(unsigned index) const;
    pane::Node* getUnitByTag(int tag) const;
    unsigned getUnitCounts() const;
    void setUnitSize(pane::Size size);
    /** 0 until the first grid page exists. */
    unsigned getUnitCountsPerGridPage() const { return unitsPerPage_; }

    /** `notify` fires the event, `move` goes there at once. */
    virtual void setChoosedPageIndex(unsigned index, bool notify, bool move);
    virtual void setChoosedPageIndexByPageTag(int tag, bool notify);
    virtual unsigned getChoosedPageIndex() const;

    using ScrollView::addChild;
    /** Onto the view itself, not into what it scrolls. */
    void addChild(pane::Node* child, int z, int tag) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    bool vertical() const { return direction() == pane::ScrollDirection::Vertical; }
    float along(pane::Size size) const { return vertical() ? size.height : size.width; }
    pane::Size pageSize() const;
    CommonGrid* grid(unsigned page) const;
    bool createGrid();
    /** How much of the scrolled length a page takes. */
    float lengthOf(unsigned page) const;
    /** Where the page begins, from the first one on. */
    float startOf(unsigned page) const;
    pane::Vec2 offsetOf(unsigned page) const;
    /** The offset that shows the first page. */
    pane::Vec2 startOffset() const {
        return vertical() ? pane::Vec2{0, minOffset().y} : pane::Vec2();
    }
    /** Goes back to where an offset lay when the first page began at `start`. */
    void keepPlace(pane::Vec2 offset, pane::Vec2 start);
    void drag(const pane::Touch& touch);
    void snap(const pane::Touch& touch);
    void deaccelerateCloseTarget(float seconds);
    void addBeside(pane::Node* node, pane::Vec2 anchor, pane::Vec2 place);

    GridScrollMode mode_ = GridScrollMode::Pages;
    pane::Size inset_;
    unsigned gap_ = 0;
    std::vector<pane::Own<pane::Node>> pages_;
    unsigned unitsPerPage_ = 0;
    pane::Weak<CommonPage> indicator_;
    pane::Vec2 dragStart_;
    int64_t dragStartTime_ = 0; // milliseconds
};

} // namespace Hollowmere
