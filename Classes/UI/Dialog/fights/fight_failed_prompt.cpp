#include "Classes/UI/Dialog/fights/fight_failed_prompt.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <cstdlib>
#include <vector>

namespace Hollowmere {

namespace {

CMainGameLayer& display() {
    return *GameDialogs::shared()->get_MainGameLayer();
}

} // namespace

struct FightFailedPrompt::Advice {
    const char* text;
    int level; // of the hero, from which on it helps
    void (*open)();
};

const FightFailedPrompt::Advice FightFailedPrompt::kAdvice[] = {
    {"强 化", 2, [] { display().openEquipForgeDialg(-1); }},
    {"宝 石", 19, [] { display().openEquipGemDialg(-1); }},
    {"菜 肴", 20, [] { display().openFoodsDialog(-1); }},
    {"鬼 器", 28, [] { display().openMagicEquipDialg(); }},
    {"阵 型", 4, [] { display().openFormationDialog(); }},
    {"天 魂", 10, [] { display().openSkySoulDialog(); }},
    {"地 魂", 40, [] { display().openEarthSoulDialog(); }},
    {"命 魂", 30, [] { display().openLifeSoulDialog(); }},
    {"收天灯", 45, [] { display().btnskyLampCallback(); }},
    {"技 能", 30, [] { display().openSkillDialog(); }},
    {"招 募", 4, &FightFailedPrompt::recruit},
    {"鬼 品", 14, [] { display().openBuddyRankDialog(); }},
};

FightFailedPrompt FightFailedPrompt::create() {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    const int level = hero ? hero->get_Level() : 0;
    std::vector<const Advice*> useful;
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
    if (advice_ && GameDialogs::shared()->get_MainGameLayer()) advice_->open();
}

/** Shows whom the hero could hire; without anybody, what would let it hire more. */
void FightFailedPrompt::recruit() {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    if (!hero) return;
    std::vector<_GUID> buddies;
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records())
        if (int(buddy->Quality) <= hero->get_SingleValue(SingleValue_BuddyRank) &&
            !hero->IsBuddyEmployed(buddy->Guid))
            buddies.push_back(buddy->Guid);
    if (buddies.empty())
        display().openBuddyRankDialog();
    else
        display().openBuddyExchangeDialog(&buddies);
}

} // namespace Hollowmere
