/*
 * Searches the attribute tables for unforged equipment with a price, and for a quest that awards a
 * given item. Both searches return the first match in table order, not the best, as a pointer to a
 * record that the table keeps.
 */
#include "Classes/rules/plain_equipment.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/mission_attributes.h"

#include <algorithm>

namespace Hollowmere {

const ItemAttribute* FindPlainEquipment(size_t slot, int32_t level, ProfessionClassify profession) {
    if (slot < EquipSlot_FirstOrdinary || slot > EquipSlot_LastOrdinary) return nullptr;
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (size_t(item->Slot) == slot && item->BuyPrice > 0 && item->ForgeLev == 0 &&
            int64_t(item->RequireLevel) <= level && AllowsProfession(item->RequireProf, profession))
            return item.get();
    return nullptr;
}

const MissionAttribute* FindQuestThatGives(const ItemAttribute& item, int32_t level,
                                           const std::function<bool(uint32_t quest)>& isCompleted) {
    constexpr int64_t kFar = 10; // levels; then there is better equipment
    for (const auto& quest : theAtt.List<MissionAttribute>().Records()) {
        const auto isIt = [&item](const auto& award) { return award.first == item.Guid; };
        // A quest with minimum level 20 is found up to level 29, and also by a hero still below
        // 20. isCompleted comes last, so it is asked only about quests that pass the other tests.
        if (std::ranges::any_of(quest->AwardItems, isIt) && level < quest->RequireMinLevel + kFar &&
            !isCompleted(quest->ID))
            return quest.get();
    }
    return nullptr;
}

} // namespace Hollowmere
