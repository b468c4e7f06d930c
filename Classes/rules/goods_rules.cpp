/*
 * Adds up what worn goods give to a fighter, and puts bags in order. The statistics of single
 * pieces are summed first; then each group of soul slots can add the bonus of one combination,
 * found by comparing the sums of soul levels with the needs in a table. Sorting works on a list of
 * slot numbers and stacks, so the given slots stay unchanged.
 */
#include "Classes/rules/goods_rules.h"

#include "Classes/att/csv_rows.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/att/role_attributes.h"

#include <algorithm>
#include <tuple>

namespace Hollowmere {

namespace {

constexpr unsigned kSoulGroups = 3, kSoulGroupSlots = 3;

/** The position of a kind of item in a sorted bag. */
int sortingRank(int classify) {
    // Kind 7 has rank 1 and comes first; unknown kinds get 99 and go to the end.
    constexpr int kRanks[] = {9, 10, 3, 2, 5, 8, 1, 6, 7, 4}; // for the kinds from 1 on
    return classify >= 1 && classify <= int(std::size(kRanks)) ? kRanks[classify - 1] : 99;
}

/** Goods with smaller keys come first. */
auto sortingKey(const GoodsState& goods) {
    // Empty slots have no key, so they must be left out before sorting.
    const ItemAttribute& item = *goods.item;
    const bool stacks = item.StackEnable;
    const int64_t forged = goods.forged;
    // Numbers are negated where the larger one comes first. For goods that stack, the forging
    // level counts only after the ID, so that equal items are neighbours, which the merging in
    // SortedBag() needs. For the others `stack` is the durability and does not affect the order.
    return std::tuple(sortingRank(item.Classify), -int64_t(item.Quality), -int64_t(item.Level),
                      stacks ? 0 : -forged, item.ID, stacks ? -int64_t(goods.stack) : 0, -forged,
                      goods.soulKind, -int64_t(goods.soulLevel));
}

} // namespace

BattleData StatisticsOf(const GoodsState& goods, const BattleAttribute& wearer) {
    BattleData sum{};
    if (!goods.item) return sum;
    sum += goods.item->BD;
    sum += goods.made;
    sum += goods.soul;
    // A soul made for this buddy counts twice.
    if (goods.item->AddBuddy && goods.item->AddBuddy == wearer.Guid) sum += goods.soul;
    return sum;
}

BattleData WornStatistics(const SlotStates& worn, const BattleAttribute& wearer) {
    BattleData sum{};
    for (const GoodsState& goods : worn) sum += StatisticsOf(goods, wearer);
    for (unsigned group = 0; group < kSoulGroups; ++group)
        for (unsigned tier = kSoulTiers; tier-- > 0;) {
            // Tiers are tried from the best down, and the first one reached ends the search, so
            // the bonuses of lower tiers are not added. A reached tier also proves that its row
            // exists.
            if (!ReachesSoulTier(worn, group, wearer.Profession, tier)) continue;
            // Relies on the statistics from BattleData_Strenth on having the same order as the
            // groups. Only a bonus is added, no flat value.
            sum.Add(BattleData_Strenth + int(group),
                    {0, FindSoulCombination(group, wearer.Profession, tier)->Bonus()});
            break;
        }
    return sum;
}

uint32_t SumSouls(const SlotStates& worn, unsigned group, int32_t statistic) {
    uint32_t sum = 0;
    // Group 1 begins three slots after EquipSlot_GhostSoul. The list may be shorter than the slots
    // of the group.
    const size_t first = EquipSlot_GhostSoul + size_t(group) * kSoulGroupSlots;
    for (size_t slot = first; slot < std::min(first + kSoulGroupSlots, worn.size()); ++slot)
        if (worn[slot].item && GhostSoulKindStat(worn[slot].soulKind) == statistic)
            sum += worn[slot].soulLevel;
    return sum;
}

bool ReachesSoulTier(const SlotStates& worn, unsigned group, ProfessionClassify profession,
                     unsigned tier) {
    const auto* row = FindSoulCombination(group, profession, tier);
    if (!row) return false;
    const auto needs = row->Needs();
    return std::all_of(needs.begin(), needs.end(), [&](const auto& need) {
        // A need of 0 levels is an unused entry and always met.
        return need.levels == 0 || int64_t(SumSouls(worn, group, need.statistic)) >= need.levels;
    });
}

BattleData FighterStatistics(const BattleAttribute& record, int32_t level,
                             const BattleData& added) {
    BattleData sum = record.BD;
    sum += added;
    // The record holds the life of level 1: with an increment of 50, level 10 adds 450.
    const int64_t life = int64_t(record.LifeIncrementOfLevel) * (int64_t(level) - 1);
    // The pairs are stored from index 0, but the kinds are numbered from 1.
    int32_t& mostLife = sum.pairs[BattleData_MaxLife - 1].value;
    mostLife = int32_t(mostLife + life);
    return sum;
}

std::vector<std::pair<uint32_t, uint32_t>> SortedBag(const SlotStates& slots) {
    std::vector<std::pair<uint32_t, uint32_t>> order;
    for (uint32_t slot = 0; slot < slots.size(); ++slot)
        if (slots[slot].item) order.emplace_back(slot, uint32_t(slots[slot].stack));
    // Goods with equal keys keep their order in the bag.
    std::stable_sort(order.begin(), order.end(), [&](const auto& left, const auto& right) {
        return sortingKey(slots[left.first]) < sortingKey(slots[right.first]);
    });

    // With a maximum of 99, stacks of 60, 50 and 20 first become 99, 11 and 20, then 99 and 31.
    for (size_t place = 0; place + 1 < order.size(); ++place) {
        const ItemAttribute* item = slots[order[place].first].item;
        if (slots[order[place + 1].first].item != item || !item->StackEnable) continue;
        auto &stack = order[place].second, &next = order[place + 1].second;
        const int64_t room = int64_t(std::max(item->MaxStackDurable, 1)) - stack;
        // A stack that is already above the maximum has negative room and takes nothing.
        const auto moved = uint32_t(std::clamp<int64_t>(room, 0, next));
        stack += moved;
        next -= moved;
        // An emptied stack leaves the list, and its old slot no longer appears in the result.
        if (moved != 0 && next == 0) order.erase(order.begin() + ptrdiff_t(place) + 1);
    }
    return order;
}

} // namespace Hollowmere
