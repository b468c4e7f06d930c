/*
 * Builds one side of a battle, from a hero or from monster records, and keeps its count of the
 * living and the step factors in agreement. Both factories fill the slots first and then call
 * UpdateStates, which frees slots, counts, and links each state to its side. Later deaths go
 * through CountDeath, while SaveLifes and LoadLifes carry the life values out and back in.
 */
#include "Classes/battle/formation.h"

#include "Classes/att/attribute_content.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

std::shared_ptr<QVFormation> QVFormation::make(const std::shared_ptr<QVHeroUnit>& hero) {
    constexpr size_t kAlone = 5; // slot of a hero without a formation
    if (!hero || !hero->get_HeroAttribute()) return {};
    auto side = std::make_shared<QVFormation>();
    side->owner = hero;
    const auto& formations = hero->get_Formation();
    if (const auto battle = formations ? formations->get_BattleFormation() : nullptr) {
        // The formation is checked before its units are copied into the slots, so the copies show
        // the result of the check.
        formations->CheckFormation(*battle);
        side->bonus = battle->Attribute;
        for (size_t slot = 0; slot < side->slots.size(); ++slot)
            side->slots[slot].unit = battle->UnitIn(slot);
    } else {
        side->slots[kAlone].unit = hero;
    }
    side->UpdateStates();
    hero->FormationFigtPowerChange();
    return side;
}

std::shared_ptr<QVFormation> QVFormation::make(const std::array<_GUID, kSlots>& monsters) {
    auto side = std::make_shared<QVFormation>();
    for (size_t slot = 0; slot < monsters.size(); ++slot) {
        auto* record = monsters[slot] ? theAtt.Find<BattleNpcAttribute>(monsters[slot]) : nullptr;
        const auto monster = std::make_shared<QVBattleNpc>();
        // The slot is filled only after Initialize succeeds; otherwise it stays free, as with an
        // unknown record.
        if (record && monster->Initialize(0, record)) side->slots[slot].unit = monster;
    }
    side->UpdateStates();
    return side;
}

FormationIntensifyAttribute* QVFormation::UpdateStates() {
    livingCount = 0;
    for (QVFormationState& state : slots) {
        if (state.unit && state.unit->get_LifeState() != QVObject::kAlive) state.unit = nullptr;
        if (state.unit)
            ++livingCount;
        else
            state.life = 0;
    }
    if (livingCount > 0) {
        // A plain pointer back to this object: a copied or moved side would leave its states
        // pointing at the old one.
        for (QVFormationState& state : slots) state.formation = this;
        FlushAddtionLives();
    }
    return bonus.get();
}

void QVFormation::FlushAddtionLives() {
    const auto& factors = bonus ? sm_nPlayerAddtionLives : sm_nNpcAddtionLives;
    // The number of living units is the index, so all slots of a side share one factor.
    for (QVFormationState& state : slots) state.stepFactor = factors[size_t(livingCount)];
}

void QVFormation::CountDeath() {
    // Never below 0, because the count is used as an index right after. The fallen unit stays in
    // its slot.
    livingCount = std::max(livingCount - 1, 0);
    FlushAddtionLives();
}

void QVFormation::SaveLifes(Lifes& lifes) const {
    for (size_t slot = 0; slot < slots.size(); ++slot) lifes[slot] = slots[slot].life;
}

void QVFormation::LoadLifes(const Lifes& lifes) {
    for (size_t slot = 0; slot < slots.size(); ++slot) {
        slots[slot].life = lifes[slot];
        // Only a unit with no life left is removed and counted down. A slot that was already free
        // must not lower the count again.
        if (lifes[slot] > 0 || !slots[slot].unit) continue;
        slots[slot].unit = nullptr;
        --livingCount;
    }
}

} // namespace Hollowmere
