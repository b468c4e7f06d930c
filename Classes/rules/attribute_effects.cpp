/*
 * Computes what the main attributes add to the battle statistics, from a fixed table of ratios.
 * The full statistic is its own total plus that addition.
 */
#include "Classes/rules/attribute_effects.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** Each point of the attribute adds `times / parts` to the statistic. */
struct Effect {
    BattleDataClassify kind, attribute;
    int times, parts = 1;
};

// The search stops at the first row of a kind, so each statistic can depend on one attribute only.
constexpr Effect kEffects[] = {
    {BattleData_PhysicDamage, BattleData_Strenth, 10},
    {BattleData_PhysicDefence, BattleData_Strenth, 7},
    {BattleData_MagicDamage, BattleData_Intelligence, 10},
    {BattleData_MagicDefence, BattleData_Intelligence, 7},
    {BattleData_Speed, BattleData_Dexterity, 1},
    {BattleData_AtkFirst, BattleData_Dexterity, 1, 3},
};

} // namespace

int32_t AddedByAttributes(const BattleData& data, BattleDataClassify kind) {
    const auto* effect = std::ranges::find(kEffects, kind, &Effect::kind);
    if (effect == std::end(kEffects)) return 0;
    // Multiplies in 64 bits before dividing, so a large total can't overflow and the fraction is
    // cut only once: 20 points of dexterity add 20 * 1 / 3 = 6 to BattleData_AtkFirst.
    return int32_t(int64_t(data.Get(effect->attribute).total()) * effect->times / effect->parts);
}

int32_t FullStatistic(const BattleData& data, BattleDataClassify kind) {
    return data.Get(kind).total() + AddedByAttributes(data, kind);
}

} // namespace Hollowmere
