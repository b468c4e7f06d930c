#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/subject/home_openings.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::openSkillDialog() {
    const auto owner = leadHero();
    if (!owner) return;
    const auto& home = owner->get_Home();
    if (!home || !home->GetHomeFuncData(HomeFunc_Skills)) {
        XString why = TR("自宅20级后可用");
        if (home)
            why += PYX::FormatTranslated(
                "。\n招式在自宅的墓地里学：\n奈何厅升到%d级，墓地就开，现在%d级",
                HallLevelThatOpens(*home, Home_Cemetery), home->GetHomeMainFuncLev(Home_Hall));
        leadHome(why);
        return;
    }
    if (auto* skills = getSkillLayer()) show(*skills, Fullscreen, kNoCorner, Guided);
}

} // namespace Hollowmere
