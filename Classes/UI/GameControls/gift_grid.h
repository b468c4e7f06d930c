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

/** Which value an item adds, by the number in its effect; ValueIcon_TextOnly when there is no icon
 * for it. */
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
    /** `icons` is the template of one thing. */
    GiftGrid(CommonGrid* grid, pane::Node* popupParent, const char* icons = "lev_gift_icon_ctl");
    GiftGrid(const GiftGrid&) = delete;
    ~GiftGrid();

    IconValueCtl* add(ValueIconShow kind, int amount);
    /** An item that only adds a value shows as that value. */
    IconValueCtl* add(ItemAttribute* item, int count);
    /** An item as it is, perhaps with the mark of a doubled gift. */
    IconValueCtl* addItem(ItemAttribute* item, int count, bool doubled = false);
    IconValueCtl* add(BuddyAttribute* buddy);
    /** All that comes out of an item when it is opened. */
    void addContents(const _GUID& gift);

private:
    IconValueCtl* next();

    CommonGrid* grid_;
    pane::Node* popupParent_;
    const char* icons_;
};

/** The items that come out of one when it is opened, with their counts. */
std::vector<std::pair<ItemAttribute*, int>> ContentsOf(const _GUID& gift);

} // namespace Hollowmere
