/*
 * Chooses the effects and sounds of a plain blow from the fighter's profession and its kind of
 * unit. The looks are static constants, so the returned reference stays valid and can be kept.
 */
#include "Classes/battle/weapon_look.h"

#include "Classes/unit/player_unit.h"

namespace Hollowmere {

const WeaponLook& WeaponLook::Of(const QVBattleUnit& fighter) {
    static constexpr char kCuts[] = "fightscene/CriticalEffect";
    static constexpr char kPlain[] = "fightscene/HitSound";
    static const WeaponLook kOther{"fightscene/HitEffect2", kPlain, "fightscene/NeedleMissile",
                                   kCuts};
    // The position in this table is the profession's number, so entries must keep their order.
    // Number 0 repeats kOther, which therefore has to be defined first.
    static const WeaponLook kOfProfessions[] = {
        kOther,
        {"fightscene/HitEffect", "fightscene/CutSound", "fightscene/NeedleMissile", kCuts},
        {"fightscene/HitEffect1", "fightscene/StabSound", "fightscene/NeedleMissile", kCuts},
        {"fightscene/ShotEffect",
         kPlain,
         "fightscene/NeedleMissile",
         "fightscene/CriticalShot",
         "fightscene/MuzzleEffect",
         "fightscene/ShotSound",
         {78, 14}},
        {"fightscene/FlameEffect", "fightscene/BurnSound", "fightscene/FlameMissile",
         "fightscene/CriticalFlame"},
    };
    // Companions who shoot have no gun.
    static const WeaponLook kThrown{"fightscene/ShotEffect", kPlain, "fightscene/NeedleMissile",
                                    "fightscene/CriticalShot"};
    const BattleAttribute* record = fighter.get_BattleAttribute();
    // Without a record the profession counts as 0, which leads to kOther.
    const size_t profession = record ? size_t(record->Profession) : 0;
    const bool monster = dynamic_cast<const QVBattleNpc*>(&fighter);
    // Monsters of the ghost flame go on to the table like other fighters.
    if (monster && profession != Profession_GhostFlame) return kOther;
    if (profession == Profession_DarkGun && !dynamic_cast<const QVPlayerUnit*>(&fighter))
        return kThrown;
    // A negative number has become a huge size_t above, so this one test catches both ends.
    return profession < std::size(kOfProfessions) ? kOfProfessions[profession] : kOther;
}

} // namespace Hollowmere
