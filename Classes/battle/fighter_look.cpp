/*
 * Answers how a fighter appears and strikes in a fight, as far as the player's side can know it.
 * Each function takes the fighter afresh and keeps no state. Figure and picture go through
 * knownUnit, which yields a unit whose clothes are known, or null for a mere guise. Secrets, skill
 * size and flashes go through ownHero instead, so companions get the plain values there.
 */
#include "Classes/battle/fighter_look.h"

#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/unit/battle_unit.h"
#include "Classes/unit/buddy_unit.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/guise.h"
#include "framework/path.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** The player's hero, if he is this fighter. */
static std::shared_ptr<QVHeroUnit> ownHero(const QVBattleUnit& fighter) {
    const auto hero = leadHero();
    // Name and Action must both agree: a fighter who shares only the hero's name is not taken for
    // him.
    const bool own = hero && fighter.get_Name() == hero->get_Name() &&
                     fighter.get_BattleAttribute()->Action == hero->get_BattleAttribute()->Action;
    return own ? hero : nullptr;
}

/** The fighter as the player knows him: his own hero or a companion, in what they wear. Nobody
 *  knows what the companions of his opponents wear. */
static std::shared_ptr<QVEquipableUnit> knownUnit(const QVBattleUnit& fighter, bool isFoe) {
    const auto* companion = dynamic_cast<const QVBuddyUnit*>(&fighter);
    const auto hero = isFoe ? nullptr : leadHero();
    // A foe's companion lands here too, because hero is null for foes. It is then compared with
    // the lead hero like anyone else.
    if (!companion || !hero) return ownHero(fighter);
    return hero->get_EquipableUnit(companion->GetBuddyIdentify());
}

XString FigureOf(const QVBattleUnit& fighter, bool isFoe) {
    const auto known = knownUnit(fighter, isFoe);
    return known ? DressedFigure(*known)
                 : InGuise(fighter.get_BattleAttribute()->Action, fighter.get_Name());
}

XString PictureOf(const QVBattleUnit& fighter, bool isFoe, const XString& picture) {
    const auto known = knownUnit(fighter, isFoe);
    return known ? DressedPicture(*known, picture) : InGuise(picture, fighter.get_Name());
}

/** What the player's own hero has learnt at the cemetery. */
static std::vector<const SkillUpLevAttribute*> secretsOf(const QVBattleUnit& fighter) {
    const auto hero = ownHero(fighter);
    const auto skills = hero ? hero->QuerySubject<QVSkillSubject>("Skill") : nullptr;
    std::vector<const SkillUpLevAttribute*> secrets;
    if (!skills) return secrets;
    // Each learned value is an index into theAtt.SkillUpLevs, and those past its end are skipped.
    // The pointers refer to the table's own entries, so the table must not change while they are
    // in use.
    for (const uint8_t learned : skills->get_Learned())
        if (learned < theAtt.SkillUpLevs.size()) secrets.push_back(&theAtt.SkillUpLevs[learned]);
    return secrets;
}

XString SecretsOf(const QVBattleUnit& fighter) {
    constexpr size_t kMost = 2; // there is room for
    const auto secrets = secretsOf(fighter);
    XString names;
    for (size_t i = 0; i < std::min(secrets.size(), kMost); ++i) {
        if (i) names += " ";
        names += secrets[i]->Name;
    }
    return names;
}

float SizeOfSkill(const QVBattleUnit& fighter) {
    constexpr float kOfSecret = 0.15f, kMost = 1.45f;
    // Two secrets give 1.3 and three give 1.45; a fourth adds nothing.
    return std::min(1 + kOfSecret * float(secretsOf(fighter).size()), kMost);
}

int FlashesOf(const QVBattleUnit& fighter) {
    constexpr uint32_t kForged[] = {5, 10, 20};
    const auto hero = ownHero(fighter);
    const auto weapon = hero ? hero->get_Goods(Wallet_Worn, EquipSlot_FirstOrdinary) : nullptr;
    if (!weapon) return 1;
    // Each level reached adds one flash: a weapon forged to 12 passes 5 and 10, which makes three.
    return 1 + int(std::ranges::count_if(
                   kForged, [&](uint32_t level) { return weapon->get_ForgeLev() >= level; }));
}

float UsualLeap(const QVBattleUnit& fighter, int blow) {
    constexpr float kOfPeople[] = {0, 110, 45};
    if (!dynamic_cast<const QVBattleNpc*>(&fighter))
        return kOfPeople[size_t(blow) % std::size(kOfPeople)];
    const XString figure = _pyxFileGetTitleA(fighter.get_BattleAttribute()->Action);
    // Text that does not begin with a number becomes 0, so such a monster runs up.
    return float(atof(GameConfig::shared()->get_ConfigText("Leap/" + figure)));
}

} // namespace Hollowmere
