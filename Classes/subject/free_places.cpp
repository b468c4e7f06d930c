#include "Classes/subject/free_places.h"

#include "Classes/att/item_rules.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

int FreeGemHoles(const QVEquipableUnit& unit, int slot) {
    const auto piece = unit.get_Goods(Wallet_Worn, size_t(slot));
    return piece ? int(std::ranges::count(piece->Gems, nullptr)) : 0;
}

bool TakesGem(const QVEquipableUnit& unit, int slot) {
    const auto hero = unit.get_Master();
    if (!hero || !FreeGemHoles(unit, slot)) return false;
    const auto piece = unit.get_Goods(Wallet_Worn, size_t(slot));
    return std::ranges::any_of(hero->get_AllGoods(Wallet_Gems), [&](const auto& gem) {
        return std::ranges::none_of(piece->Gems, [&](const REF<ItemAttribute>& inlaid) {
            return inlaid && inlaid->GemClassify == gem->Attribute->GemClassify;
        });
    });
}

int FreeSoulHoles(const QVEquipableUnit& unit, int group) {
    const unsigned open =
        std::min(unit.GetSpecSoulSlotLv(unsigned(group)) + 1, QVEquipableUnit::kSoulGroupSlots);
    const size_t first = EquipSlot_GhostSoul + size_t(group) * QVEquipableUnit::kSoulGroupSlots;
    int free = 0;
    for (size_t hole = 0; hole < open; ++hole) free += !unit.get_Goods(Wallet_Worn, first + hole);
    return free;
}

int FreeMagicSlots(const QVEquipableUnit& unit) {
    const auto hero = unit.get_Master();
    const BattleAttribute* record = unit.get_BattleAttribute();
    if (!hero || !record) return 0;
    const auto pieces = hero->get_AllGoods(Wallet_MagicEquipment);
    int free = 0;
    for (int slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastMagic; ++slot)
        free += !unit.get_Goods(Wallet_Worn, size_t(slot)) &&
                std::ranges::any_of(pieces, [&](const auto& piece) {
                    const ItemAttribute& item = *piece->Attribute;
                    return item.Slot == slot && int64_t(item.RequireLevel) <= unit.get_Level() &&
                           AllowsProfession(item.RequireProf, record->Profession);
                });
    return free;
}

} // namespace Hollowmere
