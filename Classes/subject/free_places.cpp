/*
 * Finds places on a unit that could still be filled, and the goods in the hero's bag that would
 * fill them best. The bag belongs to the master, so without one there is nothing to offer. The
 * searches for gems and ghost souls first remove what doesn't fit and then let strongestFor
 * compare the rest by gained combat value. Nothing here changes the unit or the bag.
 */
#include "Classes/subject/free_places.h"

#include "Classes/att/goods_statistics.h"
#include "Classes/att/item_rules.h"
#include "Classes/rules/combat_value.h"
#include "Classes/rules/goods_rules.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>
#include <vector>

namespace Hollowmere {

/** The goods by which the unit gains the most power; empty when none of them helps it. */
template <class Statistics>
static std::shared_ptr<QVGoods> strongestFor(const QVEquipableUnit& unit,
                                             const std::vector<std::shared_ptr<QVGoods>>& goods,
                                             Statistics statisticsOf) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    const BattleData* all = unit.get_Stats();
    std::shared_ptr<QVGoods> best;
    int most = 0;
    if (!record || !all) return best;
    for (const auto& one : goods) {
        const int gain =
            CombatValue_Gain(record->Profession == Profession_GhostFlame, *all, statisticsOf(*one));
        // Starting from 0, this rejects goods that bring nothing or do harm, and of equals the
        // first one wins. Gains of 5, 8 and 8 select the second.
        if (gain <= most) continue;
        best = one;
        most = gain;
    }
    return best;
}

static bool canWear(const QVEquipableUnit& unit, const ItemAttribute& item) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    return record && int64_t(item.RequireLevel) <= unit.get_Level() &&
           AllowsProfession(item.RequireProf, record->Profession);
}

int FreeGemHoles(const QVEquipableUnit& unit, int slot) {
    const auto piece = unit.get_Goods(Wallet_Worn, size_t(slot));
    // An open hole without a gem is a null entry in Gems. An empty slot has no holes.
    return piece ? int(std::ranges::count(piece->Gems, nullptr)) : 0;
}

std::shared_ptr<QVGoods> BestGemFor(const QVEquipableUnit& unit, int slot) {
    const auto hero = unit.get_Master();
    // FreeGemHoles returns 0 if nothing is worn in the slot, so the piece fetched below exists.
    if (!hero || !FreeGemHoles(unit, slot)) return nullptr;
    auto gems = hero->get_AllGoods(Wallet_Gems);
    const auto piece = unit.get_Goods(Wallet_Worn, size_t(slot));
    // A gem is left out if the piece already contains one with the same GemClassify. The list is a
    // copy, so erasing from it doesn't touch the bag.
    std::erase_if(gems, [&](const auto& gem) {
        return std::ranges::any_of(piece->Gems, [&](const REF<ItemAttribute>& inlaid) {
            return inlaid && inlaid->GemClassify == gem->Attribute->GemClassify;
        });
    });
    return strongestFor(unit, gems,
                        [](const QVGoods& gem) { return GemStatistics({gem.Attribute}); });
}

bool CanWearSouls(const QVEquipableUnit& unit) {
    return unit.get_Level() >= OpeningLevel(Feature::GhostSouls);
}

int FreeSoulHoles(const QVEquipableUnit& unit, int group) {
    // The slot level opens one hole more than its number, up to the size of the group: level 0
    // gives one hole, level 1 two if the group has that many.
    const unsigned open =
        std::min(unit.GetSpecSoulSlotLv(unsigned(group)) + 1, QVEquipableUnit::kSoulGroupSlots);
    // The groups lie one after another in the worn slots, so group 2 starts two group sizes after
    // EquipSlot_GhostSoul.
    const size_t first = EquipSlot_GhostSoul + size_t(group) * QVEquipableUnit::kSoulGroupSlots;
    int free = 0;
    for (size_t hole = 0; hole < open; ++hole) free += !unit.get_Goods(Wallet_Worn, first + hole);
    return free;
}

std::shared_ptr<QVGoods> BestSoulFor(const QVEquipableUnit& unit) {
    const auto hero = unit.get_Master();
    if (!hero) return nullptr;
    auto souls = hero->get_AllGoods(Wallet_GhostSouls);
    std::erase_if(souls, [&](const auto& soul) { return !canWear(unit, *soul->Attribute); });
    // The record can be dereferenced because strongestFor returns before calling this when the
    // unit has none.
    return strongestFor(unit, souls, [&](const QVGoods& soul) {
        return StatisticsOf(soul.get_State(), *unit.get_BattleAttribute());
    });
}

int FreeMagicSlots(const QVEquipableUnit& unit) {
    const auto hero = unit.get_Master();
    if (!hero) return 0;
    const auto pieces = hero->get_AllGoods(Wallet_MagicEquipment);
    int free = 0;
    for (int slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastMagic; ++slot)
        free += !unit.get_Goods(Wallet_Worn, size_t(slot)) &&
                std::ranges::any_of(pieces, [&](const auto& piece) {
                    return piece->Attribute->Slot == slot && canWear(unit, *piece->Attribute);
                });
    return free;
}

} // namespace Hollowmere
