/*
 * Derives a fighter's current statistics from its base values, attributes and states; attack and
 * speed read them through get.
 */
#include "server/fight_actor.h"

#include "Classes/rules/attribute_effects.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

uint8_t Actor::State::sign() const {
    constexpr int kHelps = 0x80;
    // The top bit marks help, so a raise and a reduction of one kind count as different states.
    return uint8_t(change.value < 0 || change.bonus < 0 ? kind : kind | kHelps);
}

int Actor::get(BattleDataClassify kind) const {
    BattleData::Pair sum = fighter->statistics.Get(kind);
    sum.value += AddedByAttributes(fighter->statistics, kind);
    for (const State& state : states) {
        if (state.kind != kind) continue;
        sum.value += state.change.value;
        sum.bonus += state.change.bonus;
    }
    return std::max(0, sum.total());
}

bool Actor::usesMagic() const {
    return fighter->record->Profession == Profession_GhostFlame;
}

int Actor::attack() const {
    return get(usesMagic() ? BattleData_MagicDamage : BattleData_PhysicDamage);
}

int Actor::speed() const {
    constexpr int kQuickCommand = 500;
    const int usual = std::clamp(get(BattleData_Speed) * pace / 100, 1, INT16_MAX);
    if (!commands) return usual;
    // A positive CmdSpeed undoes the pace: speed 200 at pace 40 gives usual 80, and 80 * 100 / 40
    // is 200.
    return skill.record->CmdSpeed <= 0 ? kQuickCommand : std::max(usual * 100 / pace, 1);
}

bool isLeader(const Fighter& fighter) {
    // The kind must be tested before the cast to a monster record.
    return fighter.kind == BattleCodes::kMonster &&
           static_cast<const BattleNpcAttribute*>(fighter.record)->Classify == BattleCodes::kLeader;
}

} // namespace peers
