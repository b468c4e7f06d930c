/*
 * Scrolls over a row or column of pages and keeps units in grid pages that it makes on demand.
 * `pages_` holds the order, from which lengths, starts and offsets are computed anew on each use;
 * pages added or removed are laid out when `placePages` runs. In `Pages` mode a drag or a wheel
 * notch ends in `snapTo`, which sets a target, and a scheduled step glides there; the other modes
 * leave touches and the wheel to the base class. The chosen page is stored in the dots alone, so
 * without dots it reads as 0.
 */
#include "Classes/UI/Controller/common_page_scroll.h"

#include "Classes/UI/Controller/common_page.h"
#include "engine/clock.h"
#include "engine/sprite.h"
#include "framework/log.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Node;
using pane::ScrollDirection;
using pane::Size;
using pane::Vec2;

namespace {

constexpr float kKeptPerFrame = 0.85f; // fraction of the distance that remains after 1/60 s
constexpr float kMostKept = 0.99f;     // limit for very short frames
constexpr float kFlingSeconds = 0.25f; // a fling selects the page that it would reach in this time
// Together with kFlingSeconds this lets a fling add at most 0.25 * 4 = 1 view length.
constexpr float kFastestFling = 4;     // limit in view lengths per second
constexpr float kFlingWidth = 640;     // view width for which the speed of a fling is not scaled

} // namespace

CommonPageScroll::CommonPageScroll() {
    setTouchFlags(kTouchReachable | kTouchChildren | kTouchSlide | kTouchSlideEnd | kTouchPress |
                  kTouchLeave);
}

bool CommonPageScroll::initWithData(ScrollDirection direction, GridScrollMode mode, Size pageInset,
                                    unsigned gap) {
    setDirection(direction);
    mode_ = mode;
    inset_ = pageInset;
    // Whole pages must lie one view length apart, because `snapTo` finds a page by dividing by
    // that length.
    gap_ = mode == GridScrollMode::Pages ? 0 : gap;
    unitsPerPage_ = 0;
    return init({100, 100});
}

// Arrows and dots beside the view

void CommonPageScroll::addBeside(Node* node, Vec2 anchor, Vec2 place) {
    node->setAnchor(anchor);
    // `place` is in the view's coordinates, but the node becomes the view's sibling. Callers must
    // have checked that there is a parent.
    node->setPosition(toParent().apply(place));
    parent()->addChild(node, z());
}

void CommonPageScroll::createPageCtl(float distance, const char* chosenImage,
                                     const char* otherImage, Size dotSize, unsigned gap) {
    CommonPage* dots = CommonPage::createWithData(chosenImage, otherImage, dotSize, gap);
    if (!dots || !parent()) {
        PYX::Log("CommonPageScroll::createPageCtl failed with img[%s] and [%s]", chosenImage,
                 otherImage);
        return;
    }
    if (indicator_) indicator_->removeFromParent();
    indicator_ = dots;
    addBeside(dots, {0.5f, 0.5f}, {viewSize().width / 2, -distance});
}

void CommonPageScroll::createArrowImg(float distance, const char* leftOrUp, const char* rightOrDown,
                                      Size size) {
    const Size view = viewSize();
    const Vec2 middle{view.width / 2, view.height / 2};
    // Each anchor is the middle of the edge that faces the view, so `distance` is the space
    // between the two whatever the arrow's size.
    const struct {
        const char* path;
        Vec2 anchor, place;
    } arrows[] = {
        {leftOrUp, vertical() ? Vec2{0.5f, 0} : Vec2{1, 0.5f},
         vertical() ? Vec2{middle.x, view.height + distance} : Vec2{-distance, middle.y}},
        {rightOrDown, vertical() ? Vec2{0.5f, 1} : Vec2{0, 0.5f},
         vertical() ? Vec2{middle.x, -distance} : Vec2{view.width + distance, middle.y}},
    };
    for (const auto& arrow : arrows) {
        pane::Sprite* sprite = pane::Sprite::create(arrow.path);
        if (!sprite || !parent()) {
            PYX::Log("CommonPageScroll::createArrowImg failed: cannot create sprite from [%s]",
                     arrow.path);
            return;
        }
        sprite->setScaleX(size.width / sprite->contentSize().width);
        sprite->setScaleY(size.height / sprite->contentSize().height);
        addBeside(sprite, arrow.anchor, arrow.place);
    }
}

// Pages

Size CommonPageScroll::pageSize() const {
    const Size view = viewSize();
    return {view.width - 2 * inset_.width, view.height - 2 * inset_.height};
}

// Null both for an index past the end and for a page that is no grid; `removeUnit` relies on the
// former to end its loop.
CommonGrid* CommonPageScroll::grid(unsigned page) const {
    return dynamic_cast<CommonGrid*>(getPage(page));
}

bool CommonPageScroll::addPage(Node* page, unsigned index, int tag, bool fit) {
    if (index > pages_.size()) {
        PYX::Log("CommonPageScroll::addPage failed: invaild nPage[%d]", index);
        return false;
    }
    if (!page) return false;
    if (std::find(pages_.begin(), pages_.end(), page) != pages_.end()) {
        PYX::Log("CommonPageScroll::addPage failed: already has pUnit");
        return false;
    }
    const Size size = pageSize();
    adoptUnit(*container(), *page, tag, fit ? &size : nullptr);
    pages_.insert(pages_.begin() + index, page);
    return true;
}

bool CommonPageScroll::removePage(unsigned index) {
    if (index >= pages_.size()) {
        PYX::Log("CommonPageScroll::removePage failed: invalid nPage[%d]", index);
        return false;
    }
    // Keeps the page alive until the container has let go of it, because the erased entry held a
    // reference.
    const pane::Own<Node> page = pages_[index];
    pages_.erase(pages_.begin() + index);
    container()->removeChild(page);
    return true;
}

bool CommonPageScroll::removePageByTag(int tag) {
    for (unsigned i = 0; i < pages_.size(); ++i)
        if (pages_[i]->tag() == tag) return removePage(i);
    return false;
}

Node* CommonPageScroll::getPage(unsigned index) const {
    return index < pages_.size() ? pages_[index].get() : nullptr;
}

Node* CommonPageScroll::getPageByTag(int tag) const {
    for (const pane::Own<Node>& page : pages_)
        if (page->tag() == tag) return page;
    return nullptr;
}

void CommonPageScroll::clear() {
    while (!pages_.empty()) removePage(unsigned(pages_.size() - 1));
    updateInnerSize();
    // Listeners are told of page 0 although no page is left. The call also gives the indicator a
    // single dot, which is why the reset comes after it.
    setChoosedPageIndex(0, true, true);
    if (indicator_) indicator_->reset();
}

float CommonPageScroll::lengthOf(unsigned page) const {
    // In `Pages` mode each page counts as a full view, except a last grid after other pages, which
    // may end early. With a view length of 600 and an inset of 10, such a grid of 200 counts as
    // 200 + 2 * 10 = 220.
    const bool endsEarly = page > 0 && page + 1 == pages_.size() && grid(page);
    if (mode_ == GridScrollMode::Pages && !endsEarly) return along(viewSize());
    return along(pages_[page]->boundingBox().size) + 2 * along(inset_);
}

float CommonPageScroll::startOf(unsigned page) const {
    float start = 0;
    for (unsigned i = 0; i < page; ++i) start += lengthOf(i) + float(gap_);
    return start;
}

Vec2 CommonPageScroll::offsetOf(unsigned page) const {
    const float start = startOf(page);
    // A vertical view shows the first page at its lowest offset and rises from there: with a
    // minimum of -1200, a page that starts at 600 has the offset -600. Horizontally the same page
    // has x = -600.
    return clamped(vertical() ? Vec2{0, minOffset().y + start} : Vec2{-start, 0});
}

void CommonPageScroll::placePages(bool placeUnits, bool shrink, int choose) {
    if (pages_.empty()) return;
    for (unsigned i = 0; placeUnits && i < pages_.size(); ++i) {
        CommonGrid* page = grid(i);
        if (!page) continue;
        const unsigned across = vertical() ? page->cells().columns : page->cells().rows;
        // Shrinking applies to lists with a single unit across and more than one page. It must
        // come before `updateInnerSize`, which measures the pages.
        page->placeUnits(shrink && across == 1 && pages_.size() > 1);
    }
    // Read before `updateInnerSize`, which changes the range of offsets and sends a vertical view
    // back to its top.
    const Vec2 offset = contentOffset(), origin = startOffset();
    updateInnerSize();
    const float top = contentSize().height;
    float start = 0;
    for (unsigned i = 0; i < pages_.size(); ++i) {
        const float height = pages_[i]->boundingBox().size.height;
        const Vec2 place = vertical() ? Vec2{0, start} : Vec2{start, 0};
        // y grows upwards, so the place counts down from the top of the content: with a height of
        // 1200, an inset of 10 and a page of 580 that starts at 600, y = 1200 - 10 - 580 - 600 =
        // 10.
        pages_[i]->setPosition({inset_.width + place.x, top - inset_.height - height - place.y});
        start += lengthOf(i) + float(gap_);
    }
    if (choose >= 0)
        setChoosedPageIndex(unsigned(choose), true, true);
    else if (choose == kKeepPlace)
        keepPlace(offset, origin);
    else if (choose == kShowLast && mode_ == GridScrollMode::Arrows && vertical())
        setContentOffset({0, 0});
    else if (choose == kShowLast)
        setChoosedPageIndex(getPageCounts() - 1, true, true);
}

void CommonPageScroll::keepPlace(Vec2 offset, Vec2 start) {
    // The lowest offset moves with the content's height, while the distance from the first page
    // should stay. If it goes from -600 to -1200, the shift is -600 and an offset of -300 becomes
    // -900, still 300 from the start. A horizontal view has no shift.
    const Vec2 shift = startOffset() - start;
    setContentOffset(clamped(offset + shift));
    snapTarget_ = clamped(snapTarget_ + shift);
    setChoosedPageIndex(std::min(getChoosedPageIndex(), getPageCounts() - 1), false, false);
}

void CommonPageScroll::updateInnerSize() {
    Size size = viewSize();
    if (!pages_.empty()) {
        const unsigned last = getPageCounts() - 1;
        (vertical() ? size.height : size.width) = startOf(last) + lengthOf(last);
    }
    setContentSize(size);
    if (vertical()) setContentOffset({0, minOffset().y});
}

// Units

bool CommonPageScroll::createGrid() {
    CommonGrid* page = CommonGrid::createWithData(gridAttributes);
    if (!page) return false;
    page->setContentSize(pageSize());
    unitsPerPage_ = page->cells().rows * page->cells().columns;
    const unsigned index = getPageCounts();
    return addPage(page, index, int(index), true);
}

bool CommonPageScroll::addUnit(Node* unit, unsigned index, bool fit, bool place, int tag) {
    if (!unit) return false;
    if (pages_.empty() && !createGrid()) {
        PYX::Log("CommonPageScroll::addUnit failed: cannot create CommonGrid, scroll tag=[%d]",
                 getUITag());
        return false;
    }
    if (unitsPerPage_ == 0) {
        PYX::Log("CommonPageScroll::addUnit failed: m_unUnitCountsPerGridPage==0");
        return false;
    }
    if (index == kAppend) {
        const unsigned last = getPageCounts() - 1;
        const CommonGrid* page = grid(last);
        if (!page) {
            PYX::Log("CommonPageScroll::addUnit failed: !pGrid");
            return false;
        }
        // With 6 units per page and a full page 1 at the end, the index is 1 * 6 + 6 = 12, for
        // which the loop below creates page 2.
        index = last * unitsPerPage_ + unsigned(page->units().size());
    }
    const unsigned number = index / unitsPerPage_;
    while (getPageCounts() <= number)
        if (!createGrid()) return false;
    CommonGrid* page = grid(number);
    const bool added = page && page->addUnit(unit, index % unitsPerPage_,
                                             tag == kIndexAsTag ? int(index) : tag, fit);
    if (place) placePages(true, true, 0);
    return added;
}

bool CommonPageScroll::removeUnit(unsigned index) {
    if (unitsPerPage_ == 0 || index / unitsPerPage_ >= pages_.size()) return false;
    unsigned number = index / unitsPerPage_;
    CommonGrid* page = grid(number);
    if (!page) {
        PYX::Log("CommonPageScroll::removeUnit failed: pages are not grids");
        return false;
    }
    if (!page->removeUnit(index % unitsPerPage_)) return false;
    // Moves the first unit of each following page to the end of the previous page.
    while (CommonGrid* next = grid(number + 1)) {
        // A unit moves up only into a page that is exactly one short, that is, one that was full
        // before. With 6 per page and 13 units, removing unit 2 takes unit 6 into page 0 and unit
        // 12 into page 1; page 2, now empty, is removed.
        if (page->units().size() + 1 != unitsPerPage_ || next->units().empty()) break;
        Node* moved = next->getUnit(0);
        page->addUnit(moved, unitsPerPage_ - 1, moved->tag(), false);
        page->placeUnits(false);
        page = next;
        ++number;
    }
    page->placeUnits(false);
    if (page->units().empty()) removePage(number);
    return true;
}

Node* CommonPageScroll::getUnit(unsigned index) const {
    if (unitsPerPage_ == 0 || index / unitsPerPage_ >= pages_.size()) return nullptr;
    if (const CommonGrid* page = grid(index / unitsPerPage_))
        return page->getUnit(index % unitsPerPage_);
    PYX::Log("CommonPageScroll::removeUnit failed: pages are not grids");
    return nullptr;
}

Node* CommonPageScroll::getUnitByTag(int tag) const {
    for (unsigned i = 0; i < pages_.size(); ++i) {
        const CommonGrid* page = grid(i);
        if (Node* unit = page ? page->getUnitByTag(tag) : nullptr) return unit;
    }
    return nullptr;
}

unsigned CommonPageScroll::getUnitCounts() const {
    size_t count = 0;
    for (unsigned i = 0; i < pages_.size(); ++i)
        if (const CommonGrid* page = grid(i)) count += page->units().size();
    return unsigned(count);
}

void CommonPageScroll::setUnitSize(Size size) {
    for (unsigned i = 0; i < pages_.size(); ++i)
        if (CommonGrid* page = grid(i)) page->setUnitSize(size);
}

// The selected page

void CommonPageScroll::setChoosedPageIndex(unsigned index, bool notify, bool move) {
    if (pages_.empty()) index = 0;
    const unsigned count = std::max(getPageCounts(), 1u);
    if (index >= count) return;
    if (indicator_) indicator_->setPage(count, index + 1);
    if (move) {
        // A running glide would pull the view back to its old target.
        unschedule(&CommonPageScroll::deaccelerateCloseTarget);
        distance_ = {}; // of a fling over the old contents
        setContentOffset(offsetOf(index));
    }
    if (notify) m_pageEvent(index);
}

void CommonPageScroll::setChoosedPageIndexByPageTag(int tag, bool notify) {
    for (unsigned i = 0; i < pages_.size(); ++i) {
        if (pages_[i]->tag() != tag) continue;
        setChoosedPageIndex(i, notify, true);
        return;
    }
}

unsigned CommonPageScroll::getChoosedPageIndex() const {
    const unsigned chosen = indicator_ ? indicator_->getChoosePageIndex() : 0;
    return chosen ? chosen - 1 : 0;
}

void CommonPageScroll::addChild(Node* child, int z, int tag) {
    Sheet::addChild(child, z, tag);
}

// Touches

unsigned CommonPageScroll::qkOnNativeTouchEvent(Vec2 point, unsigned event, pane::Touch* touch) {
    if (mode_ != GridScrollMode::Pages || direction() == ScrollDirection::None)
        return ScrollView::qkOnNativeTouchEvent(point, event, touch);
    if (event == kTouchSlide) drag(*touch);
    // A touch that leaves during a drag ends like a slide, so that the view does not rest between
    // two pages.
    const bool isCancelled = event == kTouchLeave && dragging_;
    if (event == kTouchSlideEnd || isCancelled) snap(*touch);
    return event & touchFlags();
}

void CommonPageScroll::drag(const pane::Touch& touch) {
    if (!dragging_) {
        dragStart_ = touch.location();
        dragStartTime_ = pane::Clock::milliseconds();
    }
    dragging_ = moved_ = true;
    Vec2 step = stepOf(touch);
    (vertical() ? step.x : step.y) = 0;
    setContentOffset(contentOffset() + step);
}

void CommonPageScroll::snap(const pane::Touch& touch) {
    dragging_ = false;
    if (pages_.empty()) return;
    const Vec2 way = toLocal(touch.location()) - toLocal(dragStart_);
    const float length = std::max(along(viewSize()), 1.f);
    const float seconds =
        float(std::max<int64_t>(pane::Clock::milliseconds() - dragStartTime_, 1)) / 1000;
    // It is positive towards the last page: leftwards, or upwards in a vertical view.
    const float speed = std::clamp((vertical() ? way.y : -way.x) / seconds * length / kFlingWidth,
                                   -kFastestFling * length, kFastestFling * length);
    // In a view 640 wide, a drag of 128 leftwards from page 0 in 0.1 s has the speed 1280, so 128
    // + 0.25 * 1280 = 448 is sought, which is nearest to page 1. In 0.2 s it is 128 + 160 = 288,
    // and page 0 returns.
    snapTo(scrolled() + kFlingSeconds * speed);
}

void CommonPageScroll::snapTo(float scrolled) {
    const int page = int(scrolled / std::max(along(viewSize()), 1.f) + 0.5f);
    const unsigned chosen = unsigned(std::clamp(page, 0, int(getPageCounts()) - 1));
    snapTarget_ = offsetOf(chosen);
    schedule(&CommonPageScroll::deaccelerateCloseTarget);
    // Dots and listeners change as the glide begins. `move` is false, because it would cancel the
    // glide just scheduled.
    setChoosedPageIndex(chosen, true, false);
}

void CommonPageScroll::turnWheel(float notches) {
    if (mode_ != GridScrollMode::Pages) return ScrollView::turnWheel(notches);
    wheel_ -= notches;
    // Parts of notches add up: three of 0.4 make 1.2, which turns one page, and the rest is then
    // dropped.
    const float turned = std::trunc(wheel_);
    if (turned == 0 || dragging_ || pages_.empty() || direction() == ScrollDirection::None) return;
    wheel_ = 0;
    snapTo(scrolled() + turned * along(viewSize()));
}

void CommonPageScroll::deaccelerateCloseTarget(float seconds) {
    Vec2 left = contentOffset() - snapTarget_;
    // The share that is left depends on the time, not on the number of frames: 1/30 s keeps 0.85 *
    // 0.85 = 0.7225 of the distance.
    left = left * std::min(std::pow(kKeptPerFrame, seconds * 60), kMostKept);
    const bool arrived = std::fabs(left.x) <= 1 && std::fabs(left.y) <= 1;
    // A new drag ends the glide and leaves the offset to the finger.
    if (dragging_ || arrived) unschedule(&CommonPageScroll::deaccelerateCloseTarget);
    if (!dragging_) setContentOffset(arrived ? snapTarget_ : snapTarget_ + left);
}

} // namespace Hollowmere
