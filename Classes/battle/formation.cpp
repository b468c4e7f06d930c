#include "Classes/battle/formation.h"

#include <algorithm>

namespace Hollowmere {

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
        for (QVFormationState& state : slots) state.formation = this;
        FlushAddtionLives();
    }
    return bonus.get();
}

void QVFormation::FlushAddtionLives() {
    const auto& factors = bonus ? sm_nPlayerAddtionLives : sm_nNpcAddtionLives;
    for (QVFormationState& state : slots) state.stepFactor = factors[size_t(livingCount)];
}

void QVFormation::CountDeath() {
    livingCount = std::max(livingCount - 1, 0);
    FlushAddtionLives();
}

} // namespace Hollowmere
