/*
 * Picks one random piece of advice after a lost fight and later opens the dialog that belongs to
 * it. FightFailedPrompt::create filters a fixed table by the hero's level and keeps a pointer to
 * one entry, which text and DoPrompt then read. A default-constructed prompt has no entry, so its
 * text is empty and it opens nothing.
 */
#include "Classes/UI/Dialog/fights/fight_failed_prompt.h"

#include "Classes/UI/Dialog/companions/recruits.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/rules/gems_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <cstdlib>
#include <vector>

namespace Hollowmere {

struct FightFailedPrompt::Advice {
    const char* text;
    int level; // minimum level of the hero
    void (*open)();
};

// The first entry is also the fallback of create, so its place matters. The texts stay
// untranslated here, since text() passes them through TR.
const FightFailedPrompt::Advice FightFailedPrompt::kAdvice[] = {
    {"强 化", 2, [] { mainScreen()->openEquipForgeDialg(-1); }},
    {"宝 石", kFirstGemLevel, [] { mainScreen()->openEquipGemDialg(-1); }},
    {"菜 肴", 20, [] { mainScreen()->openFoodsDialog(-1); }},
    {"鬼 器", 28, [] { mainScreen()->openMagicEquipDialg(); }},
    {"阵 型", 4, [] { mainScreen()->openFormationDialog(); }},
    {"天 魂", 10, [] { mainScreen()->openSkySoulDialog(); }},
    {"地 魂", 40, [] { mainScreen()->openEarthSoulDialog(); }},
    {"命 魂", 30, [] { mainScreen()->openLifeSoulDialog(); }},
    {"收天灯", 45, [] { mainScreen()->btnskyLampCallback(); }},
    {"技 能", 30, [] { mainScreen()->openSkillDialog(); }},
    {"招 募", 4, [] { OpenRecruits(*mainScreen()); }},
    {"鬼 品", 14, [] { mainScreen()->openBuddyRankDialog(); }},
};

FightFailedPrompt FightFailedPrompt::create() {
    const auto hero = leadHero();
    const int level = hero ? hero->get_Level() : 0;
    std::vector<const Advice*> useful;
    // At level 3 an entry for 2 is kept and one for 4 is dropped; without a hero the level counts
    // as 0.
    for (const Advice& advice : kAdvice)
        if (advice.level <= level) useful.push_back(&advice);
    FightFailedPrompt prompt;
    prompt.advice_ = useful.empty() ? &kAdvice[0] : useful[size_t(lrand48()) % useful.size()];
    return prompt;
}

const char* FightFailedPrompt::text() const {
    return advice_ ? TR(advice_->text) : "";
}

void FightFailedPrompt::DoPrompt() const {
    // The functions of the table dereference mainScreen() unchecked, so it is tested here first.
    if (advice_ && mainScreen()) advice_->open();
}

} // namespace Hollowmere
