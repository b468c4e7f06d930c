/*
 * Changes single numbers of a skill in place, or puts them back. Both public functions first build
 * a Numbers, which walks the skill's effect tree and keeps a pointer to each effect that an
 * upgrade can touch. Has then decides whether the requested kind exists, and only after that does
 * a switch write through the pointers. Because the writes land in the effect objects themselves,
 * the skill must own its effects: applying an upgrade to effects shared with a table row would
 * change that row too.
 */
#include "Classes/subject/skill_upgrade.h"

#include "Classes/att/skill_effectors.h"

namespace Hollowmere {

namespace {

// Counted from 0 and compared with the caller's `classify`, so a new kind inserted in the middle
// would shift the meaning of the later ones.
enum UpgradeClassify {
    kTarget,
    kDamageFactor,
    kDamage,
    kSpeed,
    kOwnState,
    kAnger,
    kRepel,
    kTargetState,
    kDrain,
    kSecondBlow,
    kAddAnger,
};
constexpr int kAlways = 1000; // per mille

using Damage = SkillEffector_Damage;

/** The effect with that index, if it is of that kind. */
template <class Effect>
Effect* find(const SkillEffector* combination, size_t place) {
    // Both casts give null on a mismatch, also for a null combination, so lookups can be chained
    // without checks between them. `place` itself is not checked.
    const auto* combo = dynamic_cast<const SkillEffector_Combo*>(combination);
    return combo ? dynamic_cast<Effect*>(combo->Slots[place].effector.get()) : nullptr;
}

/** The numbers that upgrades can change; null for those that the skill lacks. */
struct Numbers {
    explicit Numbers(const SkillAttribute& skill) {
        const SkillEffector* self = skill.SelfEffector.Effector.get();
        const SkillEffector* target = skill.TargetEffector.Effector.get();
        // The effects are found by position: the target's combo holds damage in slot 0, a state in
        // slot 1 and a nested combo in slot 2, whose slots hold drain, second blow and anger.
        const auto* inner = find<SkillEffector_Combo>(target, 2);
        damage = find<Damage>(target, 0);
        ownState = find<SkillEffector_Buffer>(self, 1);
        targetState = find<SkillEffector_Buffer>(target, 1);
        drain = find<SkillEffector_Vampire>(inner, 0);
        secondBlow = find<SkillEffector_DoubleDamage>(inner, 1);
        anger = find<SkillEffector_AddAnger>(inner, 2);
    }

    // Guards the switches below, which dereference the pointer of the chosen kind without testing
    // it. Target, speed and anger live in the skill itself and so are present for every skill.
    bool Has(int classify) const {
        switch (classify) {
        case kTarget:
        case kSpeed:
        case kAnger:
            return true;
        case kDamageFactor:
        case kDamage:
        case kRepel:
            return damage;
        case kOwnState:
            return ownState;
        case kTargetState:
            return targetState;
        case kDrain:
            return drain;
        case kSecondBlow:
            return secondBlow;
        case kAddAnger:
            return anger;
        }
        return false;
    }

    Damage* damage;
    SkillEffector_Buffer* ownState;
    SkillEffector_Buffer* targetState;
    SkillEffector_Vampire* drain;
    SkillEffector_DoubleDamage* secondBlow;
    SkillEffector_AddAnger* anger;
};

// Raises by per mille: 200 with 150 gives 200 * 1150 / 1000 = 230. The product is formed in 64
// bits because it can exceed 32, and the division drops the fraction.
int32_t raised(int32_t number, int32_t permillage) {
    return int32_t(int64_t(number) * (1000 + permillage) / 1000);
}

// Overwrites the state instead of adding to it, so of two such upgrades the later one wins.
void setState(SkillEffector_Buffer& state, const SkillUpLevAttribute& row) {
    state.Permillage = row.Permillage;
    state.Classify = row.First;
    state.Value = {row.Value, row.Second};
    state.Duration = row.Duration;
}

// A chance of 0 and empty values take the effect out of play; the kind and duration stay until
// setState writes them again.
void clearState(SkillEffector_Buffer& state) {
    state.Permillage = 0;
    state.Value = {};
}

} // namespace

bool ApplyUpgrade(SkillAttribute& skill, int classify, const SkillUpLevAttribute& row,
                  const SkillAttribute* base) {
    const Numbers numbers(skill);
    if (!numbers.Has(classify)) return false;
    switch (classify) {
    case kTarget:
        skill.FireTarget = row.First;
        skill.TargetEffector.Scope = row.Second;
        skill.TargetEffector.Radius = row.Value;
        break;
    case kDamageFactor:
        // Factors compound when several rows are applied: 1000 raised twice by 100 becomes 1100,
        // then 1210.
        numbers.damage->Mul = raised(numbers.damage->Mul, row.Value);
        break;
    case kDamage:
        numbers.damage->Add += row.Value;
        break;
    case kSpeed:
        skill.CmdSpeed = raised(skill.CmdSpeed, row.Value);
        break;
    case kOwnState:
        setState(*numbers.ownState, row);
        break;
    case kAnger:
        // Starts from the base skill, so repeating this upgrade does not accumulate, unlike the
        // sums in the other cases.
        skill.LeftAnger = (base ? base->LeftAnger : 0) + row.Value;
        break;
    case kRepel:
        numbers.damage->Repel += row.Value;
        break;
    case kTargetState:
        setState(*numbers.targetState, row);
        break;
    case kDrain:
        // The chance is set to its full value and only the strength adds up.
        numbers.drain->Permillage = kAlways;
        numbers.drain->DMul += row.Value;
        break;
    case kSecondBlow:
        numbers.secondBlow->Permillage += row.Value;
        break;
    case kAddAnger:
        numbers.anger->Permillage = kAlways;
        numbers.anger->Add += row.Value;
        break;
    }
    return true;
}

// No row is passed: the number returns to its base value, which drops all upgrades of that kind at
// once. With a base Add of 10 raised to 15 by one row and to 18 by another, removal gives 10.
bool RemoveUpgrade(SkillAttribute& skill, int classify, const SkillAttribute* base) {
    const Numbers numbers(skill);
    if (!numbers.Has(classify)) return false;
    const Damage* damage = base ? Numbers(*base).damage : nullptr;
    const SkillEffector* target = base ? base->TargetEffector.Effector.get() : nullptr;
    // If the base skill has no damage, the number is kept, except in these cases.
    const bool dropsFactor = !target;
    // A null base, or one without a target effect, clears only Mul; a base whose target effect is
    // no combo clears only Add and Repel. A combo without damage clears none of them.
    const bool dropsOthers = target && !dynamic_cast<const SkillEffector_Combo*>(target);
    // Takes a member pointer so that Mul, Add and Repel share one rule: copy from the base when it
    // has damage, otherwise clear or keep.
    const auto restore = [&](int32_t Damage::*number, bool drops) {
        if (damage)
            numbers.damage->*number = damage->*number;
        else if (drops)
            numbers.damage->*number = 0;
    };
    switch (classify) {
    case kTarget:
        skill.FireTarget = base ? base->FireTarget : 1;
        skill.TargetEffector.Scope = base ? base->TargetEffector.Scope : 0;
        skill.TargetEffector.Radius = base ? base->TargetEffector.Radius : 0;
        break;
    case kDamageFactor:
        restore(&Damage::Mul, dropsFactor);
        break;
    case kDamage:
        restore(&Damage::Add, dropsOthers);
        break;
    case kSpeed:
        skill.CmdSpeed = base ? base->CmdSpeed : 0;
        break;
    case kOwnState:
        clearState(*numbers.ownState);
        break;
    case kAnger:
        skill.LeftAnger = base ? base->LeftAnger : 0;
        break;
    case kRepel:
        restore(&Damage::Repel, dropsOthers);
        break;
    case kTargetState:
        clearState(*numbers.targetState);
        break;
    case kDrain:
        numbers.drain->Permillage = numbers.drain->DMul = 0;
        break;
    case kSecondBlow:
        numbers.secondBlow->Permillage = 0;
        break;
    case kAddAnger:
        numbers.anger->Permillage = numbers.anger->Add = 0;
        break;
    }
    return true;
}

} // namespace Hollowmere
