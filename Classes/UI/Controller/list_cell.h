#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

/** Base of the cells of lists.
 *
 *  A cell class lists the parts of its template in a public `kNeeds`, whose source is the
 *  template's name. Callbacks that the cell doesn't know are looked up in the dialog around the
 *  list; a template with `touch="child;click"` passes each click to the cell's listener. */
class ListCell : public CommonClickedNode, public LayoutOwner {
public:
    /** The index in the list, from 0, counted through all pages. */
    int row() const { return tag(); }
    /** The cell that contains a pressed button; null when there is none. */
    static ListCell* around(pane::Object* button);

    bool chosen() const { return chosen_; }
    /** Shows a frame around the cell; a cell class may override this. */
    virtual void setChosen(bool chosen);

private:
    bool chosen_ = false;
};

/** Selects one cell; -1 selects none. */
void chooseRow(CommonPageScroll* list, int row);

/** Removes all cells after the first `count` and arranges the others. */
void endList(CommonPageScroll& list, unsigned count, int page);

/** Shows one cell for each row.
 *
 *     fillList<FriendCell>(list_, friends,
 *                          [](FriendCell& cell, const Friend& one) { cell.show(one); });
 *
 * Existing cells are reused, so `fill` must set everything that can differ. The list stays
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
            // Created inside the list, so that callbacks of the dialog are found.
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
