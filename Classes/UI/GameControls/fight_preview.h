#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/goods_drop.h"

namespace pane {
class Node;
}

namespace Hollowmere {

class CommonGrid;
class CTTFLabel;

// What dialogs tell of a fight before it begins. All of them ignore null controls.

/** The power that wins, beside that of the hero's team. */
void showNeededPower(CTTFLabel* label, int needed);
/** The same for a label at the opponent's feet, which has room for one number. */
void showPowerToBeat(CTTFLabel* label, int needed);
/** Fills a `fight_prize` with what the fight pays, then with the likeliest of what it can drop. */
void showFightPrize(CommonGrid* grid, pane::Node* popupParent, int money, int experience,
                    GoodsDropInstance drops);

} // namespace Hollowmere
