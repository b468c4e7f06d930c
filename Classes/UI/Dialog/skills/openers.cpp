/*
 * Opens the skill screen if the hero's home has its skill function, and otherwise passes leadHome
 * a text that says when it becomes available.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

/** Until other skills can be learned, the player can read what the hero's own one does. */
static void tellOwnSkill(const QVHeroUnit& hero) {
    const char* opens = TR("自宅20级后可用");
    const BattleAttribute* record = hero.get_BattleAttribute();
    const auto* skill = record ? theAtt.Find<SkillAttribute>(record->SkillId) : nullptr;
    // Without a battle record or its skill there is nothing to describe, so the text is the
    // condition alone.
    if (!skill) {
        leadHome(opens);
        return;
    }
    // The description of the skill comes first and the condition for the others follows; the name
    // of the skill is passed separately.
    const XString text =
        PYX::FormatTranslated("%s。\n别的招式，%s。", skill->Desc.Translate(), opens);
    leadHome(text, skill->Name.c_str());
}

void DialogCatalogue::openSkillDialog() {
    const auto owner = leadHero();
    if (!owner) return;
    const auto& home = owner->get_Home();
    // A hero without a home is treated like one whose home lacks the function.
    if (!home || !home->GetHomeFuncData(HomeFunc_Skills)) return tellOwnSkill(*owner);
    if (auto* skills = getSkillLayer()) show(*skills, Fullscreen, kNoCorner, Guided);
}

} // namespace Hollowmere
