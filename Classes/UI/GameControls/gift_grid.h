#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/Forward.h"
#include "framework/guid.h"

#include <utility>
#include <vector>

namespace pane {
class Node;
}

namespace Hollowmere {

class CommonGrid;

/** The value that an item adds, given the number in its effect; ValueIcon_TextOnly without an
 *  icon. */
ValueIconShow transItemAddClassifyToIconClassify(int added);

/** Fills a grid with what a gift holds, an icon each. It is cleared at the beginning and placed at
 *  the end:
 *
 *     GiftGrid gifts(grid_, parent()); // where the things explain themselves
 *     gifts.add(ValueIcon_ForgeStones, 20);
 *     gifts.addContents(row.Item);
 *
 * A missing grid and what can't be shown are skipped. */
class GiftGrid {
public:
    /** `icons` is the template of an icon. */
    GiftGrid(CommonGrid* grid, pane::Node* popupParent, const char* icons = "lev_gift_icon_ctl");
    GiftGrid(const GiftGrid&) = delete;
    ~GiftGrid();

    IconValueCtl* add(ValueIconShow kind, int amount);
    /** An item that only adds a value is shown as this value. */
    IconValueCtl* add(ItemAttribute* item, int count);
    /** Shows the item itself; `doubled` adds the mark of a doubled gift. */
    IconValueCtl* addItem(ItemAttribute* item, int count, bool doubled = false);
    IconValueCtl* add(BuddyAttribute* buddy);
    /** Adds all items that a gift contains. */
    void addContents(const _GUID& gift);

private:
    IconValueCtl* next();

    CommonGrid* grid_;
    pane::Node* popupParent_;
    const char* icons_;
};

/** The items that a gift contains, with their counts. */
std::vector<std::pair<ItemAttribute*, int>> ContentsOf(const _GUID& gift);

} // namespace Hollowmere
