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

/** Whether the item is a box whose contents the player has not seen yet. */
bool IsGiftBox(const ItemAttribute& item);

/** The number to show for items that were won. Money and food are used as soon as they arrive, so
 *  it is what they add; the line of gains tells the same. */
int AmountWon(const ItemAttribute* item, int count);

/** Fills a grid with one icon for each thing in a gift. The constructor clears the grid, the
 *  destructor arranges the icons:
 *
 *     GiftGrid gifts(grid_, parent()); // the second argument becomes the parent of pop-ups
 *     gifts.add(ValueIcon_ForgeStones, 20);
 *     gifts.addContents(row.Item);
 *
 * If the grid is null nothing happens; things that can't be shown are left out. */
class GiftGrid {
public:
    /** `icons` is the template of an icon. */
    GiftGrid(CommonGrid* grid, pane::Node* popupParent, const char* icons = "lev_gift_icon_ctl");
    GiftGrid(const GiftGrid&) = delete;
    ~GiftGrid();

    IconValueCtl* add(ValueIconShow kind, int amount, bool doubled = false);
    /** An item that only adds a value is shown as this value. */
    IconValueCtl* add(ItemAttribute* item, int count);
    /** Shows the item itself, unless it is used as soon as it arrives; `doubled` adds the mark of a
     *  doubled gift. */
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

/** The items that a gift contains, with their counts. What is no box stands for itself. */
std::vector<std::pair<ItemAttribute*, int>> ContentsOf(const _GUID& gift);

} // namespace Hollowmere
