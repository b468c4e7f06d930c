/*
 * Fills grids, paged views and free lists, then drags, flings and refills them to check where
 * units and contents come to rest. A scroll view keeps its units in grids, one to a page, and
 * removing a unit can draw later ones across a page border. Tests set the grid attributes first,
 * add units or pages next and call placePages() last, since that lays out the contents and sets
 * the scroll position. Input goes through the surface, whose y runs downwards, while offsets and
 * unit positions run upwards. Frames must pass after a release before a glide or a page change has
 * come to rest.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_page.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/list_cell.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::Node;
using pane::Size;
using pane::Vec2;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

Node* cell(Size size = {100, 50}) {
    Node* node = Node::create();
    node->setContentSize(size);
    return node;
}

/** A row that shows a text. The dialog handles its button. */
class LetterCell : public ListCell {
public:
    static const LayoutNeeds kNeeds;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    // A weak reference, because the label belongs to the node tree of the cell and must not be
    // kept alive from here.
    pane::Weak<CTTFLabel> text;
};
// The name is that of a template among the common controls, which the refill test writes before it
// builds any cell.
const LayoutNeeds LetterCell::kNeeds =
    NeedsOf<LetterCell>("test_letter").part(1, &LetterCell::text);

class LettersLayer : public CommonLayer {
public:
    const LayoutNeeds* needs() const override { return &kNeeds; }
    // The button knows nothing of its row, so the row is read from the cell around it. The sender
    // must lie within a cell, as the result is used unchecked.
    void onRead(pane::Object* sender) { read = ListCell::around(sender)->row(); }

    static const LayoutNeeds kNeeds;
    pane::Weak<CommonPageScroll> list;
    int read = -1;
};
const LayoutNeeds LettersLayer::kNeeds =
    NeedsOf<LettersLayer>("").part(7, &LettersLayer::list).callback("read", &LettersLayer::onRead);

class ListsTest : public DialogStage {
protected:
    /** A view of 600 x 200 at the lower left corner. */
    CommonPageScroll* view(pane::ScrollDirection direction, GridScrollMode mode) {
        auto* made = new CommonPageScroll;
        made->autorelease();
        made->initWithData(direction, mode, {}, 0);
        made->setViewSize({600, 200});
        // Two rows of four give eight units to a page, from which the page counts in the tests
        // follow.
        made->gridAttributes = {.rows = 2, .columns = 4, .unitSize = {100, 50}};
        screen->addChild(made);
        return made;
    }
    // Reads the units in order across all pages, with -1 for an empty place, so a gap would show
    // up in the comparison.
    static std::vector<int> tags(const CommonPageScroll& scroll) {
        std::vector<int> result;
        for (unsigned i = 0; i < scroll.getUnitCounts(); ++i)
            result.push_back(scroll.getUnit(i) ? scroll.getUnit(i)->tag() : -1);
        return result;
    }
};

TEST_F(ListsTest, AGridGrowsToFitItsUnits) {
    // With several rows the width is that of all columns, 4 * 100 + 3 * 10 = 430, even if they are
    // not filled; a single row is only as wide as its units, 320 for three. The height covers the
    // rows in use, up to the given number. A fifth unit in a grid of 2 x 2 goes to a third row
    // below the grid, at -55. Zero rows and columns act as one.
    struct Case {
        unsigned rows, columns, units;
        Size size;
        Vec2 last;
    } const cases[] = {
        {2, 4, 3, {430, 50}, {220, 0}}, {1, 4, 3, {320, 50}, {220, 0}},
        {2, 4, 5, {430, 105}, {0, 0}},  {2, 2, 5, {210, 105}, {0, -55}},
        {0, 0, 1, {100, 50}, {0, 0}},
    };
    for (const Case& c : cases) {
        CommonGrid* grid = CommonGrid::createWithData({.rows = c.rows,
                                                       .columns = c.columns,
                                                       .unitSize = {100, 50},
                                                       .rowGap = 5,
                                                       .columnGap = 10});
        for (unsigned i = 0; i < c.units; ++i) EXPECT_TRUE(grid->addUnit(cell(), i, int(i), false));
        // Positions and the grid's size are read only after this call has laid out the units.
        grid->placeUnits(true);
        EXPECT_EQ(grid->contentSize(), c.size) << c.rows << c.columns << c.units;
        EXPECT_EQ(grid->getUnit(c.units - 1)->position(), c.last) << c.rows << c.columns << c.units;
    }
}

TEST_F(ListsTest, AddingAUnitRemovesItFromItsOldGrid) {
    CommonGrid* one = CommonGrid::createWithData({.unitSize = {50, 50}});
    CommonGrid* other = CommonGrid::createWithData({});
    Node* unit = cell();
    EXPECT_TRUE(one->addUnit(unit, 0, 7, true));
    // The last argument of addUnit() asks for scaling to the cell: 100 has to fit into 50.
    EXPECT_EQ(unit->scaleX(), 0.5f);
    EXPECT_FALSE(one->addUnit(unit, 0, 7, false));
    // The grid holds one unit, so index 1 would be the next place and 2 would leave a gap.
    EXPECT_FALSE(one->addUnit(cell(), 2, 7, false));
    EXPECT_THAT(log(), ElementsAre("CommonGrid::addUnit failed: already has pUnit",
                                   "CommonGrid::addUnit failed: invaild nIndex[2]"));
    EXPECT_TRUE(other->addUnit(unit, 0, 8, false));
    // The move also empties the slot in the old grid, so both grids never claim the same unit.
    EXPECT_FALSE(one->getUnit(0));
    EXPECT_EQ(other->getUnitByTag(8), unit);
    // Leaving the grid directly, without a call to it, must clear the slot too, or it would point
    // to a node that may be gone.
    unit->removeFromParent();
    EXPECT_FALSE(other->getUnit(0));
}

TEST_F(ListsTest, RemovingAUnitMovesTheFollowingOnesUp) {
    CommonPageScroll* scroll = view(pane::ScrollDirection::Horizontal, GridScrollMode::Pages);
    for (int i = 0; i < 17; ++i)
        EXPECT_TRUE(scroll->addUnit(cell(), CommonPageScroll::kAppend, false, false));
    // 17 units at eight to a page leave one for the third page.
    EXPECT_EQ(scroll->getPageCounts(), 3u);
    // Appended units get their index as tag, which makes the later shifts visible.
    EXPECT_EQ(scroll->getUnit(16)->tag(), 16);

    EXPECT_TRUE(scroll->removeUnit(1));
    EXPECT_EQ(scroll->getPageCounts(), 2u) << "the last page lost its only unit";
    EXPECT_THAT(tags(*scroll), ElementsAre(0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16));
    // 16 units remain, so 15 is now the last index.
    EXPECT_FALSE(scroll->removeUnit(16));

    scroll->clear();
    EXPECT_FALSE(scroll->addUnit(cell(), 17, false, false)) << "the index is past the end";
    // The unit is refused, but the pages up to its index have been made: 17 / 8 = 2 is the third
    // page.
    EXPECT_EQ(scroll->getPageCounts(), 3u);
    EXPECT_EQ(scroll->getUnitCounts(), 0u);
}

TEST_F(ListsTest, ASwipeStopsAtAWholePage) {
    CommonPageScroll* scroll = view(pane::ScrollDirection::Horizontal, GridScrollMode::Pages);
    for (int i = 0; i < 3; ++i) scroll->addPage(cell({600, 200}), unsigned(i), i, false);
    // The last argument is the page to show, so the first swipe below starts from page 1.
    scroll->placePages(true, true, 1);
    std::vector<unsigned> chosen;
    const auto listening =
        scroll->m_pageEvent.subscribe([&](unsigned page) { chosen.push_back(page); });

    // Each case starts on the page where the one before it ended, so their order matters. A slow
    // drag changes the page once it passes half the width, 300 of 600. A fling changes it even at
    // 200, but by one page at most, and not beyond either end.
    struct Case {
        const char* what;
        float from, to;
        int steps; // a frame each
        unsigned page;
    } const cases[] = {
        {"slowly, less than half", 500, 300, 120, 1},
        {"slowly, more than half", 550, 150, 120, 2},
        {"a fling beyond the last page", 550, 150, 3, 2},
        {"a short fling back", 200, 400, 3, 1},
        {"far back", 50, 590, 3, 0},
        {"before the first page", 50, 590, 60, 0},
    };
    for (const Case& c : cases) {
        chosen.clear();
        surface.drag({c.from, 600}, {c.to, 600}, c.steps);
        surface.frames(40);
        // A swipe reports its page exactly once, also when the view returns to the page it came
        // from.
        EXPECT_THAT(chosen, ElementsAre(c.page)) << c.what;
        EXPECT_EQ(scroll->contentOffset(), (Vec2{float(c.page) * -600, 0})) << c.what;
    }
    // With three pages index 3 does not exist, and the view stays on page 0.
    scroll->setChoosedPageIndex(3, true, true);
    EXPECT_EQ(scroll->contentOffset(), (Vec2{}));

    surface.press(550, 600);
    for (float x = 540; x >= 150; x -= 10) {
        // One frame for each 10 pixels keeps the movement slow, so distance and not speed decides.
        surface.frames(1);
        surface.move(x, 600);
    }
    int finger = 0;
    float x = 150, y = 600;
    pane::Loop::shared().view().touchesCancel(1, &finger, &x, &y);
    surface.frames(40);
    // The finger had moved 400, more than half a page. A cancelled touch thus settles as a lifted
    // one does instead of staying between pages.
    EXPECT_EQ(scroll->contentOffset(), (Vec2{-600, 0})) << "the touch was cancelled";
}

TEST_F(ListsTest, AColumnOfPagesCountsFromTheTop) {
    CommonPageScroll* scroll = view(pane::ScrollDirection::Vertical, GridScrollMode::Pages);
    for (int i = 0; i < 3; ++i) scroll->addPage(cell({600, 200}), unsigned(i), i, false);
    scroll->placePages(true, true, 0);
    // Starts with a number no page has, so a missing event cannot pass for a choice.
    unsigned chosen = 9;
    const auto listening = scroll->m_pageEvent.subscribe([&](unsigned page) { chosen = page; });
    // The finger moves up by 140, more than half the height of 200, and brings in the next page
    // from below.
    surface.drag({300, 700}, {300, 560}, 60);
    surface.frames(40);
    EXPECT_EQ(chosen, 1u);
    EXPECT_NEAR(scroll->toLocal(scroll->getPage(1)->toWorld({})).y, 0, 0.01);
}

TEST_F(ListsTest, AListFollowsTheFingerAndStopsAfterwards) {
    CommonPageScroll* scroll = view(pane::ScrollDirection::Vertical, GridScrollMode::Free);
    scroll->gridAttributes = {.rows = 4, .columns = 1, .unitSize = {600, 50}};
    for (int i = 0; i < 17; ++i) scroll->addUnit(cell({600, 50}), unsigned(i), false, false);
    scroll->placePages(true, true, 0);
    EXPECT_EQ(scroll->contentSize(), (Size{600, 17 * 50}));
    // The upper edge of a unit in the coordinates of the view, where 200 is the top and 0 the
    // bottom.
    const auto topOf = [&](unsigned unit) {
        return scroll->toLocal(scroll->getUnit(unit)->toWorld({0, 50})).y;
    };
    EXPECT_NEAR(topOf(0), 200, 0.01);

    surface.press(300, 700);
    surface.move(300, 600);
    EXPECT_NEAR(topOf(0), 300, 0.01) << "it stays under the finger";
    // Ten frames without movement let the speed of the drag die away before the finger is lifted.
    surface.frames(10);
    surface.release();
    surface.frames(2);
    EXPECT_NEAR(topOf(0), 300, 0.01) << "a finger that rested does not fling";

    // 160 pixels in two steps are fast enough to glide on after the release, at least 50 further,
    // until the list rests by itself.
    surface.drag({300, 700}, {300, 540}, 2);
    const float released = topOf(0);
    surface.frames(200);
    const float rest = topOf(0);
    EXPECT_GT(rest, released + 50);
    surface.frames(10);
    EXPECT_EQ(topOf(0), rest);

    const Vec2 place = scroll->contentOffset();
    // Starts an animated scroll and then sets a place directly; the animation must not go on and
    // pull the list away.
    scroll->setContentOffset(place + Vec2{0, 50}, true);
    surface.frames(2);
    scroll->setContentOffset(place, false);
    surface.frames(30);
    EXPECT_EQ(topOf(0), rest) << "the later scroll request cancels the earlier one";

    for (int i = 0; i < 4; ++i) surface.drag({300, 700}, {300, 530}, 2);
    surface.frames(200);
    // The last unit stands on the bottom edge with its upper edge at 50, however hard the list was
    // flung.
    EXPECT_NEAR(topOf(16), 50, 0.01) << "the last unit ends the list";

    surface.drag({300, 530}, {300, 700}, 2);
    scroll->placePages(true, true, 0);
    surface.frames(30);
    EXPECT_NEAR(topOf(0), 200, 0.01) << "new contents do not glide on";
    const float before = scroll->getUnit(0)->toWorld({}).y;
    // Scaling around the lower left corner turns a height y into 1.25 * y, which the next check
    // relies on.
    screen->setAnchor({0, 0});
    screen->setScale(1.25f); // as windows on tablets
    surface.press(300, 700);
    surface.move(300, 640);
    EXPECT_NEAR(scroll->getUnit(0)->toWorld({}).y, before * 1.25f + 60, 0.1);
    surface.frames(10);
    surface.release();
    scroll->turnWheel(-1);
    surface.frames(20);
    // 60 pixels on the screen are 60 / 1.25 = 48 in the scaled list, and the wheel adds 100: 200 +
    // 48 + 100 = 348.
    EXPECT_NEAR(topOf(0), 200 + 60 / 1.25f + 100, 0.1);
}

TEST_F(ListsTest, ARefilledListKeepsItsScrollPosition) {
    folder.write("ui/config/ui_config_common.xml", R"(<common><file path="letters.xml"/>
        <child name="list" ctype="page_scroll" dir="1" mode="2" grid="1"/>
        <child name="choose_frame" ctype="node"/></common>)");
    folder.write("letters.xml", R"(<common>
        <child name="test_letter" ctype="node" touch="child" csize="0,50,1,0">
          <child ctype="label" t="1"/>
          <child ctype="menu" csize="50,50,0,0"><child ctype="lbbtn" str="读" csize="50,50,0,0"
            position="1,1,0,0,0,0" callback="read"/></child>
        </child></common>)");
    FileUtils::sharedFileUtils()->addDownloadPath(folder.path().c_str());
    ASSERT_TRUE(layouts().loadCommonXmlData());
    auto* dialog = build<LettersLayer>(R"(<layer csize="300,200,0,0"><child common_type="list" t="7"
        csize="300,200,0,0" g_row_count="4" g_unit_size="300,50"/></layer>)");
    CommonPageScroll* list = dialog->list;
    // Passes the rows to fillList(), which gives each a LetterCell and calls the function to set
    // its text. Unless a page is named, the scroll position is kept.
    const auto fill = [&](std::vector<const char*> rows, int page = CommonPageScroll::kKeepPlace) {
        fillList<LetterCell>(
            list, rows, [](auto& cell, const char* text) { cell.text->setText(text); }, page);
    };
    const auto textAt = [&](unsigned row) {
        return dynamic_cast<LetterCell*>(list->getUnit(row))->text->text();
    };
    /** The index of the first visible row. */
    const auto first = [&] { return (list->contentOffset().y - list->minOffset().y) / 50; };

    fill({"a", "b", "c", "d", "e", "f", "g", "h", "i", "j"});
    EXPECT_EQ(log(), std::vector<std::string>());
    EXPECT_EQ(list->getUnit(9)->contentSize(), (Size{300, 50}));
    EXPECT_EQ(first(), 0);
    list->setContentOffset(list->minOffset() + Vec2{0, 150});
    // 175 above the bottom lies in the uppermost of the four visible rows, which is row 3 after
    // scrolling by 150.
    surface.tap(25, 720 - 175);
    EXPECT_EQ(dialog->read, 3);
    chooseRow(list, 4);

    const Node* kept = list->getUnit(3);
    fill({"A", "B", "C", "D", "E", "F", "G", "H", "I", "J", "K"});
    // The cell itself is used again and only its text changes, so the choice of row 4 survives the
    // refill as well.
    EXPECT_EQ(list->getUnit(3), kept);
    EXPECT_EQ(textAt(3) + textAt(10), "DK");
    EXPECT_EQ(first(), 3);
    EXPECT_TRUE(dynamic_cast<ListCell*>(list->getUnit(4))->chosen());
    fill({"a", "b", "c", "d", "e", "f"});
    EXPECT_EQ(list->getUnitCounts(), 6u);
    // Six rows with four visible allow row 2 as the first at most.
    EXPECT_EQ(first(), 2) << "limited to the end of the list";
    fill({"a", "b", "c", "d", "e", "f"}, 0);
    EXPECT_EQ(first(), 0);
    fill({});
    EXPECT_EQ(list->getUnitCounts(), 0u);
    fill({"a"});
    EXPECT_EQ(textAt(0), "a");

    folder.write("letters.xml", "<common><child name='list' ctype='node'/></common>");
    EXPECT_TRUE(layouts().loadCommonXmlData());
    EXPECT_THAT(log(), ElementsAre(HasSubstr("a second template [list] replaces the first")));
    // The list from letters.xml wins although that file is named first, so included files are read
    // after the templates of the file that names them.
    EXPECT_STREQ(layouts().getCommonData("list")->FindAttribValue("ctype"), "node");
    FileUtils::sharedFileUtils()->removeDownloadPath(folder.path().c_str());
}

TEST_F(ListsTest, DotsShowThePage) {
    const char* dot = "ui/image/common/control/page_dot.png";
    const char* chosen = "ui/image/common/control/page_dot_chosen.png";
    CommonPage* dots = CommonPage::createWithData(chosen, dot, {10, 10}, 5);
    ASSERT_TRUE(dots);
    dots->setPage(5, 6);
    dots->setPage(0, 0);
    // A count of 0 is refused with a line in the log; the index of 6 among five pages before it
    // leaves none.
    EXPECT_THAT(log(), ElementsAre(HasSubstr("invalid nCount[0]")));
    EXPECT_EQ(dots->getChoosePageIndex(), 0u);
    dots->setPage(5, 2);
    dots->setPage(3, 3);
    EXPECT_EQ(dots->children().size(), 3u);
    // Three dots of 10 and two gaps of 5 make 40. The two surplus dots of the earlier count are
    // gone.
    EXPECT_EQ(dots->contentSize(), (Size{40, 10}));
    EXPECT_FALSE(CommonPage::createWithData("no.png", dot, {10, 10}, 5));
}

TEST_F(ListsTest, ALayoutSetsTheSizeOfViewAndCells) {
    auto* dialog = build<CommonLayer>(R"(
        <layer csize="600,400,0,0">
          <child common_type="pages" t="1" csize="600,200,0,0" position="1,1,0,50,0,0" g_col_count="3" g_unit_size="0,0,0.25,0.1"/>
          <child ctype="page_scroll" t="2" csize="60,60,0,0" show_page_or_arrow="1"/>
          <child ctype="grid" t="3" unit_size="0,50"/>
          <child ctype="grid" t="4" unit_size="0,0,0.5,0.25" col_count="2"/>
        </layer>)");
    ASSERT_TRUE(dialog);
    // A missing picture for the page dots is logged, and the list is built without them.
    EXPECT_THAT(log(), ElementsAre(HasSubstr("cannot find pagectl_choose_img")));
    auto* pages = dynamic_cast<CommonPageScroll*>(dialog->childByTag(1));
    ASSERT_TRUE(pages);
    EXPECT_EQ(pages->viewSize(), (Size{600, 200}));
    EXPECT_EQ(pages->gridAttributes.columns, 3u);
    // The shares refer to the layer of 600 x 400, not to the view of 600 x 200: 0.25 * 600 = 150
    // and 0.1 * 400 = 40.
    EXPECT_EQ(pages->gridAttributes.unitSize, (Size{150, 40}));
    // A size with a zero in it is not used, and the cells get 100 x 100 instead.
    EXPECT_EQ(dynamic_cast<CommonGrid*>(dialog->childByTag(3))->cells().unitSize, (Size{100, 100}));
    EXPECT_EQ(dynamic_cast<CommonGrid*>(dialog->childByTag(4))->cells().unitSize, (Size{640, 180}))
        << "the grid is not placed yet, so the screen is used";
}

} // namespace
