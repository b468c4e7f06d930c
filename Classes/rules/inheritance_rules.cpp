/*
 * Decides slot by slot which worn goods move to the heir, measuring both the giver's piece and the
 * heir's own with the heir as the wearer, so the giver's attributes play no part.
 */
#include "Classes/rules/inheritance_rules.h"

#include "Classes/att/item_attribute.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/combat_value.h"

#include <algorithm>

namespace Hollowmere {

static int gainBy(const GoodsState& goods, const BuddyAttribute& wearer) {
    return CombatValue_Gain(wearer.Profession == Profession_GhostFlame, wearer.BD,
                            StatisticsOf(goods, wearer));
}

std::vector<size_t> InheritedSlots(const BuddyAttribute& heir, const SlotStates& own,
                                   const SlotStates& givers) {
    std::vector<size_t> slots;
    const size_t end = std::min({own.size(), givers.size(), size_t(EquipSlot_LastGhostSoul) + 1});
    for (size_t slot = EquipSlot_FirstOrdinary; slot < end; ++slot) {
        const ItemAttribute* given = givers[slot].item;
        if (!given || !AllowsProfession(given->RequireProf, heir.Profession)) continue;
        const bool isSoul = slot >= EquipSlot_GhostSoul; // they count in groups
        // An empty slot is filled without a comparison, so gainBy only sees slots with an item; on
        // equal gain the heir keeps its own piece.
        if (!own[slot].item || (!isSoul && gainBy(givers[slot], heir) > gainBy(own[slot], heir)))
            slots.push_back(slot);
    }
    return slots;
}

} // namespace Hollowmere
