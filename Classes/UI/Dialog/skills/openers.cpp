#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::openSkillDialog() {
    const auto owner = leadHero();
    if (!owner) return;
    if (!owner->get_Home() || !owner->get_Home()->GetHomeFuncData(HomeFunc_Skills)) {
        leadHome(TR("自宅20级后可用"));
        return;
    }
    if (auto* skills = getSkillLayer()) show(*skills, Fullscreen, kNoCorner, Guided);
}

} // namespace Hollowmere
