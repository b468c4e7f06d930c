/*
 * Turns forge levels, inlaid gems and ghost souls into the statistics they add. Forging and gems
 * raise only the first nonzero statistic of the item or gem, plus magic damage if that is physical
 * damage. The forge bonus, the ghost soul value and the soul combination come from table rows; a
 * missing forge or soul row adds nothing.
 */
#include "Classes/att/goods_statistics.h"

#include "Classes/att/attribute_content.h"
#include "framework/data_file.h"

namespace Hollowmere {

namespace {

/** Physical damage is accompanied by the same amount of magic damage. */
BattleData MainStatistic(int kind, BattleData::Pair more) {
    BattleData data{};
    data.Add(kind, more);
    if (kind == BattleData_PhysicDamage) data.Add(BattleData_MagicDamage, more);
    return data;
}

int ForgeBonus(EquipSlotClassify slot, uint32_t step) {
    if (slot <= EquipSlot_LastOrdinary) {
        const ItemForgeAttribute* row = theAtt.GetItemForgeData(slot, step);
        return row ? row->Bonus : 0;
    }
    const MagicEquipForgeAttribute* row = theAtt.GetMagicEquipForgeData(slot, step);
    return row ? row->Bonus : 0;
}

} // namespace

BattleData ForgeStatistics(const ItemAttribute& item, uint32_t level) {
    // Level 1 uses step 0. Returning here also keeps level - 1 from wrapping around.
    if (level == 0) return {};
    const int kind = item.getValidValueIndex();
    const int bonus = ForgeBonus(item.Slot, level - 1);
    // The bonus takes the form of the item's own statistic: a flat amount if that has one,
    // otherwise the second member of the pair.
    const bool flat = item.BD.Get(kind).value != 0;
    return MainStatistic(kind, flat ? BattleData::Pair{bonus, 0} : BattleData::Pair{0, bonus});
}

BattleData GemStatistics(const std::vector<REF<ItemAttribute>>& gems) {
    BattleData sum{};
    for (const auto& gem : gems) {
        if (!gem) continue;
        const int kind = gem->getValidValueIndex();
        sum += MainStatistic(kind, gem->BD.Get(kind));
    }
    return sum;
}

BattleData GhostSoulStatistics(const ItemAttribute& item, uint32_t kind, uint32_t level) {
    BattleData data{};
    if (item.Slot != EquipSlot_GhostSoul || item.Quality <= 0 || level == 0) return data;
    const auto* row = RowOrLast(theAtt.GhostSoulForges, int(kind));
    // Each quality takes ten columns, one per level: quality 2 at level 3 gives 1 * 10 + 3 - 1 =
    // 12. The 64-bit product can't overflow before the range check.
    const int64_t column = int64_t(item.Quality - 1) * kHighestGhostSoul + level - 1;
    if (row && column >= 0 && column < int64_t(row->values.size()))
        data.Add(GhostSoulKindStat(kind), {row->values[column], 0});
    return data;
}

BattleDataClassify GhostSoulKindStat(uint32_t kind) {
    // The position is the kind number, so reordering changes what existing souls raise.
    constexpr BattleDataClassify kStats[] = {
        BattleData_MaxLife,      BattleData_PhysicDamage, BattleData_PhysicDefence,
        BattleData_MagicDamage,  BattleData_MagicDefence, BattleData_Speed,
        BattleData_AtkFirst,     BattleData_Strenth,      BattleData_Dexterity,
        BattleData_Intelligence,
    };
    return kind < std::size(kStats) ? kStats[kind] : BattleData_None;
}

const GhostSoulCombineAttribute* FindSoulCombination(unsigned group, ProfessionClassify profession,
                                                     unsigned tier) {
    if (group >= theAtt.GhostSoulCombines.size()) return nullptr;
    // Ghost flame rows follow the five common ones: tier 2 is row 7 for that profession, row 2 for
    // the others.
    const unsigned first = profession == Profession_GhostFlame ? kSoulTiers : 0;
    return RowOrLast(theAtt.GhostSoulCombines[group], int(first + tier));
}

} // namespace Hollowmere
