#pragma once

#include "Classes/unit/battle_unit.h"

namespace Hollowmere {

/** What a plain blow of a fighter looks like: a cut, a shot, a flame. Texts are keys of the
 *  configuration. */
struct WeaponLook {
    const char* hit; // the effect on whom it hits
    const char* hitSound;
    const char* missile;          // only of those who fight from afar
    const char* critical;         // the effect of its heaviest blows
    const char* muzzle = nullptr; // the effect when the missile leaves
    const char* sound = nullptr;  // of the missile
    pane::Vec2 mouth{46, 0}; // where it leaves, seen from the middle of a figure that looks right

    /** Monsters have claws and fists, whatever their record calls them. */
    static const WeaponLook& Of(const QVBattleUnit& fighter);
};

} // namespace Hollowmere
