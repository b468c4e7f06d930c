#pragma once

#include "Classes/UI/Controller/common_grid.h"
#include "engine/scroll.h"
#include "framework/delegate.h"

#include <climits>

namespace Hollowmere {

class CommonPage;

enum class GridScrollMode {
    Pages = 0, // stops at whole pages, with dots
    Arrows = 1,
    Free = 2,
};

/** A scroll view over a row or a column of pages.
 *
 *  Its pages are usually grids that it creates itself: callers add and remove units by an index
 *  that counts through all pages. The first page is on the left or at the top. */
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

    /** Called with the index of each selected page. */
    PYX::MultDelegate<void(unsigned)> m_pageEvent;
    /** Attributes of the pages that are created from now on. */
    GridAtt gridAttributes;

    /** Creates dots below the view. They are siblings of the view, like the arrows. */
    void createPageCtl(float distance, const char* chosenImage, const char* otherImage,
                       pane::Size dotSize, unsigned gap);
    void createArrowImg(float distance, const char* leftOrUp, const char* rightOrDown,
                        pane::Size size);

    // Pages. Changes of pages and units do not move anything: call `placePages`.
    virtual bool addPage(pane::Node* page, unsigned index, int tag, bool fit);
    virtual bool removePage(unsigned index);
    virtual bool removePageByTag(int tag);
    pane::Node* getPage(unsigned index) const;
    pane::Node* getPageByTag(int tag) const;
    unsigned getPageCounts() const { return unsigned(pages_.size()); }
    virtual void clear();
    /** `choose` is a page, or kShowLast for the end, or kKeepPlace to keep the present position as
     *  far as it still exists. With `shrink` the list ends at its last unit. */
    virtual void placePages(bool placeUnits, bool shrink, int choose);
    virtual void updateInnerSize();

    // Units of the grid pages
    static constexpr int kIndexAsTag = INT_MIN;
    /** With `place` everything is arranged and the first page is shown. The unit gets the tag;
     *  kIndexAsTag means the index at which it is added. */
    virtual bool addUnit(pane::Node* unit, unsigned index, bool fit, bool place,
                         int tag = kIndexAsTag);
    /** The following units move up. */
    virtual bool removeUnit(unsigned index);
    pane::Node* getUnit(unsigned index) const;
    pane::Node* getUnitByTag(int tag) const;
    unsigned getUnitCounts() const;
    void setUnitSize(pane::Size size);
    /** Returns 0 until the first grid page exists. */
    unsigned getUnitCountsPerGridPage() const { return unitsPerPage_; }

    /** `notify` calls m_pageEvent, `move` scrolls to the page at once. */
    virtual void setChoosedPageIndex(unsigned index, bool notify, bool move);
    virtual void setChoosedPageIndexByPageTag(int tag, bool notify);
    virtual unsigned getChoosedPageIndex() const;

    using ScrollView::addChild;
    /** Adds a child to the view itself, not to the scrolled container. */
    void addChild(pane::Node* child, int z, int tag) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void turnWheel(float notches) override;

private:
    bool vertical() const { return direction() == pane::ScrollDirection::Vertical; }
    float along(pane::Size size) const { return vertical() ? size.height : size.width; }
    pane::Size pageSize() const;
    CommonGrid* grid(unsigned page) const;
    bool createGrid();
    /** The length of a page in the direction of scrolling. */
    float lengthOf(unsigned page) const;
    /** The distance of the page from the first one. */
    float startOf(unsigned page) const;
    pane::Vec2 offsetOf(unsigned page) const;
    /** The offset at which the first page is shown. */
    pane::Vec2 startOffset() const {
        return vertical() ? pane::Vec2{0, minOffset().y} : pane::Vec2();
    }
    /** Restores an offset that was valid when the first page began at `start`. */
    void keepPlace(pane::Vec2 offset, pane::Vec2 start);
    void drag(const pane::Touch& touch);
    void snap(const pane::Touch& touch);
    /** Glides to the page that is nearest to a distance from the first one. */
    void snapTo(float scrolled);
    /** The distance from the first page, which increases towards the last one. */
    float scrolled() const {
        return vertical() ? contentOffset().y - minOffset().y : -contentOffset().x;
    }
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
    float wheel_ = 0;           // notches of the mouse wheel that have not turned a page yet
};

} // namespace Hollowmere
