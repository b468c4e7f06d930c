#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

/** Base of the cells of lists.
 *
 * A cell class tells what it expects of its template in a public `kNeeds`, whose source is the
 * template's name. Callbacks that it doesn't know itself are those of the dialog around the list;
 * a template with `touch="child;click"` tells each click to the cell's listener. */
class ListCell : public CommonClickedNode, public LayoutOwner {
public:
    /** From 0 on, over all pages. */
    int row() const { return tag(); }
    /** The cell in which a pressed button lies; null outside of any. */
    static ListCell* around(pane::Object* button);

    bool chosen() const { return chosen_; }
    /** Shows a frame around it, unless a cell has another look for that. */
    virtual void setChosen(bool chosen);

private:
    bool chosen_ = false;
};

/** Gives exactly one cell the chosen look; -1 is none. */
void chooseRow(CommonPageScroll* list, int row);

/** Leaves the first `count` cells in the list and puts all in their places. */
void endList(CommonPageScroll& list, unsigned count, int page);

/** Shows one cell for each row.
 *
 *     fillList<FriendCell>(list_, friends,
 *                          [](FriendCell& cell, const Friend& one) { cell.show(one); });
 *
 * Cells that are there already are filled anew, so `fill` sets all that can differ. The list stays
 * where the player has scrolled it, unless a page is given. */
template <class Cell, class Rows, class Fill>
void fillList(CommonPageScroll* list, const Rows& rows, Fill fill,
              int page = CommonPageScroll::kKeepPlace) {
    if (!list) return;
    if (list->getUnit(0) && !dynamic_cast<Cell*>(list->getUnit(0))) list->clear();
    unsigned count = 0;
    for (const auto& row : rows) {
        auto* cell = dynamic_cast<Cell*>(list->getUnit(count));
        if (!cell) {
            // Made inside the list: its callbacks may be those of the dialog.
            cell = makeFromLayout<Cell>(list);
            if (!cell) break;
            list->addUnit(cell, count, false, false);
        }
        fill(*cell, row);
        ++count;
    }
    endList(*list, count, page);
}

} // namespace Hollowmere
