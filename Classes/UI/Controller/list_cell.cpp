/*
 * Finds, marks and trims the cells of a list. chooseRow visits the units by index and passes over
 * those that aren't a ListCell. endList removes surplus cells from the end, so the remaining ones
 * keep their indices, and stops early if a removal fails.
 */
#include "Classes/UI/Controller/list_cell.h"

#include "Classes/UI/Controller/choose_frame.h"
#include "Classes/UI/Controller/second_tap.h"

namespace Hollowmere {

namespace {
constexpr int kChosenFrame = -5; // a tag that no layout uses
}

ListCell* ListCell::around(pane::Object* button) {
    // A button that is null or not a node ends the search with null; the button may itself be the
    // cell.
    auto* node = dynamic_cast<pane::Node*>(button);
    while (node && !dynamic_cast<ListCell*>(node)) node = node->parent();
    return dynamic_cast<ListCell*>(node);
}

void ListCell::setChosen(bool chosen) {
    chosen_ = chosen;
    setChooseFrame(*this, chosen, kChosenFrame);
}

void chooseRow(CommonPageScroll* list, int row) {
    for (unsigned i = 0; list && i < list->getUnitCounts(); ++i)
        if (auto* cell = dynamic_cast<ListCell*>(list->getUnit(i))) cell->setChosen(int(i) == row);
}

void endList(CommonPageScroll& list, unsigned count, int page) {
    if (count < list.getUnitCounts()) SecondTap::rest(); // another row is below the finger
    if (count == 0) {
        list.clear();
        return;
    }
    while (list.getUnitCounts() > count && list.removeUnit(list.getUnitCounts() - 1)) continue;
    list.placePages(true, true, page);
}

} // namespace Hollowmere
