/*
 * Sums weighted statistics and a damage part that grows with pace into one integer. Each statistic
 * is a flat value with a bonus in thousandths. A gain is the difference between two such results,
 * with the addition enlarged first.
 */
#include "Classes/rules/combat_value.h"

#include "Classes/att/battle_data.h"

#include <algorithm>

namespace Hollowmere {

namespace {

struct Weight {
    BattleDataClassify kind;
    float weight;
};

constexpr Weight kWeights[] = {
    {BattleData_MaxLife, 1},      {BattleData_PhysicDefence, 2}, {BattleData_MagicDefence, 2},
    {BattleData_Dodge, 3},        {BattleData_Hit, 1.5f},        {BattleData_Critical, 2.5f},
    {BattleData_Toughness, 1.5f}, {BattleData_Block, 2},         {BattleData_Break, 1.5f},
    {BattleData_Strenth, 6},      {BattleData_Intelligence, 6},
};

// The result is still in thousandths: value 200 with bonus 150 gives 30000, which the callers
// divide to 30.
int64_t bonusOf(BattleData::Pair pair) {
    return int64_t(pair.value) * pair.bonus;
}

/** Drops the fraction. The range is limited, because a damaged record may contain any number. */
int64_t whole(float number) {
    constexpr float kMost = 1e15f;
    return int64_t(std::clamp(number, -kMost, kMost));
}

} // namespace

/** Do not change the rounding: players compare the number with that of other clients. */
int CombatValue_SelfValue(bool magic, const BattleData& data) {
    const auto effective = [&](BattleDataClassify kind) {
        return data.Get(kind).value + bonusOf(data.Get(kind)) / 1000;
    };
    int64_t sum = 0;
    for (const auto& [kind, weight] : kWeights) {
        const BattleData::Pair pair = data.Get(kind);
        // Both parts lose their fraction separately: weight 1.5, value 5 and bonus 100 give 7 + 0,
        // though 8.25 in one sum would give 8.
        sum += whole(weight * float(pair.value)) + whole(weight * float(bonusOf(pair)) / 1000);
    }

    const int64_t damage = effective(magic ? BattleData_MagicDamage : BattleData_PhysicDamage) +
                           10 * effective(magic ? BattleData_Intelligence : BattleData_Strenth);
    const int64_t dexterity = effective(BattleData_Dexterity);
    const int64_t pace =
        effective(BattleData_Speed) + effective(BattleData_AtkFirst) + dexterity + dexterity / 3;
    // Damage 1000 at pace 500 adds 2000 * 1.5 = 3000, so 300 to the result.
    sum += whole(float(2 * damage) * (float(pace) / 1000 + 1));
    return int(std::clamp<int64_t>(sum / 10, INT32_MIN, INT32_MAX));
}

int CombatValue_Gain(bool magic, const BattleData& all, const BattleData& more) {
    BattleData sum = more;
    // Six doublings make 64 times `more`: one point of life alone would be 1 / 10 = 0, but 64
    // points give 6.
    for (int doubled = 0; doubled < 6; ++doubled) sum += BattleData(sum);
    sum += all;
    return CombatValue_SelfValue(magic, sum) - CombatValue_SelfValue(magic, all);
}

} // namespace Hollowmere
