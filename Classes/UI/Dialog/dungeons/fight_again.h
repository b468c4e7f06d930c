#pragma once

#include "Classes/att/populace_function_effector.h"
#include "Classes/unit/Forward.h"
#include "framework/reference.h"

#include <memory>

namespace pane {
class Node;
}

namespace Hollowmere {

class CommonLayer;
class CommonPageScroll;
class StandingFigure;
struct ItemAttribute;

/** The check before a fight is repeated: whether the hero has room for goods, enough stamina, and
 *  fights left today. Tells the player what is missing, and offers to buy more fights. */
bool MayFightAgain(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster);

/** How often the monster can be fought today; there is no limit before the first win. */
int CountChallenges(const QVPopulaceUnit& monster);

/** Shows the monster in the clearing that the dialogs have for it. */
void ShowFoe(StandingFigure& figure, pane::Node* clearing, const QVPopulaceUnit& monster);
/** Fills the list with everything that the monster can drop. Returns false for nothing. */
bool ShowDrops(CommonPageScroll* list, const REF<PopulaceFunctionEffector>& battle);
/** Appends an item to the list; an amount of 0 is not written. */
void AddItemIcon(CommonPageScroll* list, ItemAttribute* item, unsigned amount);

} // namespace Hollowmere
