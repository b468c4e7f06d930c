#pragma once

#include "Classes/att/goods_drop.h"
#include "Classes/att/item_effector.h"

// What dialogs read of the effects of items.

namespace Hollowmere {

/** Adds to a value of the hero. */
class Item_AddValue_Effector : public ItemEffector {
public:
    int32_t Classify = 0; // 1 to 8 are the currencies, 16 is stamina
    int32_t Value = 0;
    int32_t Percent = 0;
};

/** An elixir. */
class Item_Foods_Effector : public ItemEffector {
public:
    int32_t Classify = 0; // 0 strength, 1 dexterity, 2 intelligence, 3 life
    uint32_t Lev = 0;     // a row of the foods table
};

/** Gives what a list of drops holds. */
class Item_Drop_Effector : public ItemEffector, public GoodsDropInstance {};

/** Makes something new when all its pieces are there. */
class Item_Compound_Effector : public ItemEffector {
public:
    _GUID Guid; // of the ItemCompoundAttribute
};

} // namespace Hollowmere
