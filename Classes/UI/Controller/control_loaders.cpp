/*
 * Turns layout elements into grids, tab bars, tabs, paged views and wheels. Each loader splits its
 * work over steps: init reads what the control needs to exist, setData applies what depends on its
 * final size or place, and afterChildren connects children that the layout has created. The grid
 * and both tab bars share initGrid, and paged views read the same cell attributes under a prefix.
 * Missing tabs or pictures are logged and don't stop the layout.
 */
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/loaders.h"
#include "Classes/UI/Controller/more_mark.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "Classes/UI/Controller/xml_loader.h"
#include "engine/menu.h"
#include "framework/log.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Node;
using pane::Size;
using pyx_singlebyte::XString;

namespace {

// Cells

/** Two or three numbers are the size itself; more are a fraction of the reference node's. A cell
 *  has its usual size if this node is missing. */
Size cellSize(const LayoutElement& element, const char* name, Node* reference) {
    const std::vector<float> n = element.numbers(name);
    // The reference is needed only from four numbers on, so a size given directly works without
    // one.
    if (n.size() < 2 || (n.size() > 3 && !reference)) return GridAtt().unitSize;
    // Of three numbers, the third is ignored.
    if (n.size() < 4) return {n[0], n[1]};
    // A fifth number is optional and counts as 0.
    return NodeUtil::getSizeWithRefNode(reference, {},
                                        {{n[0], n[1]}, {n[2], n[3]}, n.size() > 4 ? n[4] : 0});
}

/** In a scroll view, the attributes of its pages have the same names with a prefix. */
void readCells(GridAtt& cells, const LayoutElement& element, const std::string& prefix) {
    // With the prefix "g_", the name "row_count" becomes "g_row_count"; plain grids pass an empty
    // prefix. The joined string lives until the call ends, so its pointer stays valid for the
    // lookup.
    const auto number = [&](const char* name, unsigned missing) {
        return unsigned(element.integer((prefix + name).c_str(), int(missing)));
    };
    const auto length = [&](const char* name) {
        return element.number((prefix + name).c_str(), 0);
    };
    cells.rows = number("row_count", 1);
    cells.columns = number("col_count", 1);
    cells.rowGap = number("row_space", 0);
    cells.columnGap = number("col_space", 0);
    cells.centred = number("centred", 0);
    cells.margin = {length("unit_page_space_x"), length("unit_page_space_y")};
}

bool initGrid(CommonGrid& grid, const LayoutElement& element) {
    GridAtt cells;
    readCells(cells, element, "");
    Node* reference = UIXMLMgr::referenceNode(grid, element, "unit_size_ref_node");
    cells.unitSize = cellSize(element, "unit_size", reference);
    // Only the width is tested. If it is practically zero, the height is replaced by the usual one
    // too.
    if (std::fabs(cells.unitSize.width) < 0.0001f) cells.unitSize = GridAtt().unitSize;
    return grid.initWithData(cells);
}

class CGridXmlLoader : public CTypeXmlLoader<CommonGrid> {
    bool init(CommonGrid& grid, const LayoutElement& element) override {
        return initGrid(grid, element);
    }
    void setData(CommonGrid& grid, const LayoutElement& element) override {
        const Size unit = grid.cells().unitSize;
        // The spare height is added to the height from init, and zero leaves the cells untouched.
        if (const float more = UIXMLMgr::spareHeight(grid, element, "unit_taller"))
            grid.setUnitSize({unit.width, unit.height + more});
    }
};

// Tab bars

/** Makes all children of one kind the bar's tabs; false when there are none. */
template <class Tab>
bool takeTabs(TabBar& bar) {
    // Collected first, so that nothing addUnit does to the bar's children can disturb the loop
    // over them.
    std::vector<Node*> tabs;
    for (Node* child : bar.children())
        if (dynamic_cast<Tab*>(child)) tabs.push_back(child);
    for (Node* tab : tabs) {
        // The index is the number of tabs so far, so tabs are numbered from 0 in the order of the
        // children. Each keeps its own tag.
        bar.addUnit(tab, unsigned(bar.units().size()), tab->tag(), false);
        tab->setTouchFlags(0); // the bar handles the touches
    }
    bar.placeUnits(false);
    // The first tab is chosen only after all are placed, and only if there is one.
    if (!tabs.empty()) bar.setChoosedIndex(0);
    return !tabs.empty();
}

class CTabControlBtnXmlLoader : public CTypeXmlLoader<CTabControlButton> {
    // No background is made for this bar. afterChildren takes the first sprite among the children
    // as the slider.
    void setBackground(CTabControlButton&, const LayoutElement&) override {}
    bool init(CTabControlButton& bar, const LayoutElement& element) override {
        return initGrid(bar, element);
    }
    bool afterChildren(CTabControlButton& bar, const LayoutElement&) override {
        Node* slider = nullptr;
        for (Node* child : bar.children())
            if (!slider &&
                (dynamic_cast<CommonSprite*>(child) || dynamic_cast<CommonSprite9*>(child)))
                slider = child;
        // Set before takeTabs, which chooses the first tab, so that the bar already has its slider
        // then. It is null if the layout has no sprite.
        bar.setSlider(slider);
        if (!takeTabs<pane::MenuItem>(bar))
            PYX::Log("CTabControlBtnXmlLoader::onAfterChildPrepared failed: "
                     "CTabControlButton(tag=[%d]) need buttons as children",
                     bar.getUITag());
        else if (!slider)
            PYX::Log("CTabControlBtnXmlLoader::onAfterChildPrepared failed: "
                     "CTabControlButton(tag=[%d]) need sprite as choose img",
                     bar.getUITag());
        // A bar without tabs or slider is only logged, and the rest of the layout is still built.
        return true;
    }
};

class CTabControlBtn1XmlLoader : public CTypeXmlLoader<CTabControlButton1> {
    void setBackground(CTabControlButton1&, const LayoutElement&) override {}
    bool init(CTabControlButton1& bar, const LayoutElement& element) override {
        return initGrid(bar, element);
    }
    /** Computes relative sizes of the tabs again, because the bar has its place only now. */
    void setData(CTabControlButton1& bar, const LayoutElement& element) override {
        // Fewer than four numbers don't depend on another node, so the result from init stays
        // right.
        if (element.numbers("unit_size").size() < 4) return;
        constexpr const char* kReference = "unit_size_ref_node";
        // Without a number for the reference node, the tabs are measured against the bar itself.
        Node* reference =
            element.integer(kReference) ? UIXMLMgr::referenceNode(bar, element, kReference) : &bar;
        // cellSize would return the usual size for a null reference, so this check keeps the size
        // from init instead.
        if (reference) bar.setUnitSize(cellSize(element, "unit_size", reference));
    }
    bool afterChildren(CTabControlButton1& bar, const LayoutElement&) override {
        if (!takeTabs<CTabBtnUnit>(bar))
            PYX::Log("CTabControlBtn1XmlLoader::onAfterChildPrepared failed: "
                     "CTabControlButton1(tag=[%d]) need buttons as children",
                     bar.getUITag());
        return true;
    }
};

class CTabBtnUnitXmlLoader : public CTypeXmlLoader<CTabBtnUnit> {
    void setBackground(CTabBtnUnit&, const LayoutElement&) override {}
    void setData(CTabBtnUnit& tab, const LayoutElement& element) override {
        tab.setTarget(getCallBackFunc("callback", element, &tab));
        tab.setClickSound(element.text("ClickSound"));
    }
    bool afterChildren(CTabBtnUnit& tab, const LayoutElement& element) override {
        tab.onAfterChildPrepared();
        // An empty text leaves the tab's string as its children set it up.
        if (!element.text("str").IsEmpty()) tab.setString(element.shown("str"));
        return true;
    }
};

// Paged views

/** The view of a list may be higher on tablets. Then it shows more rows. */
unsigned rowsWithin(float height, const GridAtt& cells) {
    // The last row needs no gap below it, so one gap is added to the height. With cells 90 high
    // and a gap of 10, a height of 490 gives 500 / 100 = 5 rows. The result is never below the row
    // count of the layout.
    const float gap = float(cells.rowGap);
    return std::max(cells.rows, unsigned((height + gap) / (cells.unitSize.height + gap)));
}

class CPageScrollXmlLoader : public CTypeXmlLoader<CommonPageScroll> {
    void setBackground(CommonPageScroll&, const LayoutElement&) override {}
    bool init(CommonPageScroll& view, const LayoutElement& element) override {
        return view.initWithData(
            pane::ScrollDirection(element.integer("dir", 0)),
            GridScrollMode(element.integer("mode", 0)),
            {element.number("unit_page_space_x", 0), element.number("unit_page_space_y", 0)},
            unsigned(element.integer("page_space", 0)));
    }
    void setData(CommonPageScroll& view, const LayoutElement& element) override {
        view.setViewSize(view.contentSize());
        // Cleared first, so a view without the "grid" attribute has the default cells.
        view.gridAttributes = {};
        if (!element.text("grid").IsEmpty()) {
            readCells(view.gridAttributes, element, "g_");
            Node* reference = UIXMLMgr::referenceNode(view, element, "g_unit_size_ref_node");
            view.gridAttributes.unitSize = cellSize(element, "g_unit_size", reference);
            // Must come before the rows are counted, because rowsWithin divides by the final cell
            // height.
            view.gridAttributes.unitSize.height +=
                UIXMLMgr::spareHeight(view, element, "g_unit_taller");
            // Only free scrolling adds rows to fill the view; the other modes keep the count of
            // the layout.
            if (view.mode() == GridScrollMode::Free)
                view.gridAttributes.rows =
                    rowsWithin(view.contentSize().height, view.gridAttributes);
        }
        if (element.integer("show_page_or_arrow", 0)) addIndicator(view, element);
        if (view.mode() == GridScrollMode::Free &&
            view.direction() == pane::ScrollDirection::Vertical)
            MoreMark::addTo(view);
    }

    // The names of the attributes that describe an indicator. Dots and arrows differ in these
    // names, so addIndicator can read both in the same way.
    struct Pictures {
        const char *first, *second, *size, *distance;
    };
    static void addIndicator(CommonPageScroll& view, const LayoutElement& element) {
        static constexpr Pictures kDots{"pagectl_choose_img", "pagectl_dischoose_img",
                                        "pagectl_unit_size", "pagectl_space"};
        static constexpr Pictures kArrows{"arrow_leftup_img", "arrow_rightdown_img",
                                          "arrow_unit_size", "arrow_space"};
        // The other modes have no indicator, even if the layout asks for one.
        if (view.mode() != GridScrollMode::Pages && view.mode() != GridScrollMode::Arrows) return;
        const bool dots = view.mode() == GridScrollMode::Pages;
        const Pictures& names = dots ? kDots : kArrows;
        // Both pictures are required. The first missing one is logged, and the view then stays
        // without an indicator.
        for (const char* name : {names.first, names.second}) {
            if (!element.text(name).IsEmpty()) continue;
            PYX::Log("CGridXmlLoader::setDataFromXml failed: cannot find %s", name);
            return;
        }
        const XString first = element.text(names.first), second = element.text(names.second);
        // A missing size means 10 x 10, and a missing distance means 5.
        const Size size = element.size(names.size).value_or(Size{10, 10});
        const float distance = element.number(names.distance, 5);
        if (dots)
            view.createPageCtl(distance, first, second, size,
                               unsigned(element.integer("pagectl_node_space", 0)));
        else
            view.createArrowImg(distance, first, second, size);
    }
};

class CWheelScrollXmlLoader : public CTypeXmlLoader<WheelScroll> {
    void setBackground(WheelScroll&, const LayoutElement&) override {}
    void setData(WheelScroll& wheel, const LayoutElement& element) override {
        wheel.SetUnitWidth(element.integer("unit_width", 0));
        UIXMLMgr* manager = UIXMLMgr::sharedUIXMLMgr();
        int cursor = 0;
        // The cursor moves on with each call, and the loop ends when no "add_unit" is left.
        while (const auto* unit = element.own()->FindNextNode(cursor, "add_unit")) {
            const XString type = unit->FindAttribValue("common_type");
            // Each entry creates two separate controls of the same type, since AddUnit takes a
            // pair.
            Node* first = manager->createCommonCtrlByName(type, &wheel);
            wheel.AddUnit(first, manager->createCommonCtrlByName(type, &wheel));
        }
        // Done once, after all units have been added.
        wheel.ResetPos();
    }
    bool afterChildren(WheelScroll& wheel, const LayoutElement&) override {
        return wheel.initAfterCreate();
    }
};

} // namespace

// Layouts choose a loader by the name given here, so a changed name breaks the layouts that use
// it.
void registerControlLoaders(UIXMLMgr& manager) {
    addLoader<CGridXmlLoader>(manager, "grid");
    addLoader<CTabControlBtnXmlLoader>(manager, "tabbtn");
    addLoader<CTabControlBtn1XmlLoader>(manager, "tabbtn1");
    addLoader<CTabBtnUnitXmlLoader>(manager, "tabbtn_unit");
    addLoader<CPageScrollXmlLoader>(manager, "page_scroll");
    addLoader<CWheelScrollXmlLoader>(manager, "wheel_scroll");
}

} // namespace Hollowmere
