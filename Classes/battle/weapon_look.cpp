#include "Classes/battle/weapon_look.h"

namespace Hollowmere {

const WeaponLook& WeaponLook::Of(const QVBattleUnit& fighter) {
    static const WeaponLook kOther{"fightscene/HitEffect2", "fightscene/NeedleMissile"};
    static const WeaponLook kOfProfessions[] = {
        kOther,
        {"fightscene/HitEffect", "fightscene/NeedleMissile"},
        {"fightscene/HitEffect1", "fightscene/NeedleMissile"},
        {"fightscene/ShotEffect",
         "fightscene/NeedleMissile",
         "fightscene/MuzzleEffect",
         "fightscene/ShotSound",
         {66, -14}},
        {"fightscene/FlameEffect", "fightscene/FlameMissile"},
    };
    const BattleAttribute* record = fighter.get_BattleAttribute();
    const size_t profession = record ? size_t(record->Profession) : 0;
    const bool monster = dynamic_cast<const QVBattleNpc*>(&fighter);
    if (monster && profession != Profession_GhostFlame) return kOther;
    return profession < std::size(kOfProfessions) ? kOfProfessions[profession] : kOther;
}

} // namespace Hollowmere
