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

#include <cstdlib>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** The player's hero, if he is this fighter. */
static std::shared_ptr<QVHeroUnit> ownHero(const QVBattleUnit& fighter) {
    const auto hero = leadHero();
    const bool own = hero && fighter.get_Name() == hero->get_Name() &&
                     fighter.get_BattleAttribute()->Action == hero->get_BattleAttribute()->Action;
    return own ? hero : nullptr;
}

/** The fighter as the player knows him: his own hero or a companion, in what they wear. Nobody
 * knows the clothes of other players' companions, so they look like his. */
static std::shared_ptr<QVEquipableUnit> knownUnit(const QVBattleUnit& fighter) {
    const auto* companion = dynamic_cast<const QVBuddyUnit*>(&fighter);
    const auto hero = leadHero();
    if (!companion || !hero) return ownHero(fighter);
    return hero->get_EquipableUnit(companion->GetBuddyIdentify());
}

XString FigureOf(const QVBattleUnit& fighter) {
    const auto known = knownUnit(fighter);
    return known ? DressedFigure(*known)
                 : InGuise(fighter.get_BattleAttribute()->Action, fighter.get_Name());
}

XString PictureOf(const QVBattleUnit& fighter, const XString& picture) {
    const auto known = knownUnit(fighter);
    return known ? DressedPicture(*known, picture) : InGuise(picture, fighter.get_Name());
}

XString SecretsOf(const QVBattleUnit& fighter) {
    constexpr int kMost = 2; // there is room for
    const auto hero = ownHero(fighter);
    const auto skills = hero ? hero->QuerySubject<QVSkillSubject>("Skill") : nullptr;
    XString names;
    if (!skills) return names;
    int told = 0;
    for (const uint8_t learned : skills->get_Learned())
        if (learned < theAtt.SkillUpLevs.size() && told < kMost) {
            if (told++) names += " ";
            names += theAtt.SkillUpLevs[learned].Name;
        }
    return names;
}

float UsualLeap(const QVBattleUnit& fighter, int blow) {
    constexpr float kOfPeople[] = {0, 110, 45};
    if (!dynamic_cast<const QVBattleNpc*>(&fighter))
        return kOfPeople[size_t(blow) % std::size(kOfPeople)];
    const XString figure = _pyxFileGetTitleA(fighter.get_BattleAttribute()->Action);
    return float(atof(GameConfig::shared()->get_ConfigText("Leap/" + figure)));
}

} // namespace Hollowmere
