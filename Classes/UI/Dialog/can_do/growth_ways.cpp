/*
 * Finds out in what the hero's team could still grow. Each counting function judges a single unit,
 * and `kWays` ties it to a feature, its texts and the action that opens the right dialog.
 * `FindGrowthWays` runs the table over the fighters, adds up the counts and keeps the ways whose
 * sum is not zero, in the order of the table.
 */
#include "Classes/UI/Dialog/can_do/growth_ways.h"

#include "Classes/UI/Dialog/magic_equipment/magic_equip_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/training/buddy_train_layer.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/application/lead_hero.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/free_places.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

using Unit = const QVEquipableUnit&;

int freePoints(Unit unit) {
    const auto hero = leadHero();
    const auto skills = heroSubject<QVSkillSubject>();
    // The points belong to the hero, so only the unit with `RankId` 0 reports them. Otherwise the
    // sum over the team would count them once for each fighter.
    const bool canLearn = unit.RankId == 0 && skills && skills->CanImprove();
    return canLearn ? hero->get_SingleValue(SingleValue_SkillPoints) : 0;
}

int usefulMagic(Unit unit) {
    // Gives 1 or 0 and not the number of slots, because the text counts fighters.
    return FreeMagicSlots(unit) > 0;
}

int freeGemHoles(Unit unit) {
    int free = 0;
    for (int slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
        free += FreeGemHoles(unit, slot);
    return free;
}

int freeSoulHoles(Unit unit) {
    int free = 0;
    if (!CanWearSouls(unit)) return free;
    for (int group = 0; group < int(QVEquipableUnit::kSoulGroups); ++group)
        free += FreeSoulHoles(unit, group);
    return free;
}

int usefulGoods(Unit unit) {
    return BackpackHolds([&](const QVGoods& goods) { return Strengthens(unit, goods); });
}

int laggards(Unit unit) {
    // The hero is not checked here: `FindGrowthWays` has already returned if there is none.
    const auto home = leadHero()->get_Home();
    // Only one ceremony can run.
    return home && home->CheckFuncAvailable(HomeAsk_Training) == 0 && FallsBehind(unit);
}

// The order decides which ways reach the page when there are more than it has buttons. Each `text`
// needs one `%d` for the sum.
constexpr struct {
    Feature feature;
    const char* name;
    const char* text; // with the sum for all fighters
    int (*count)(Unit unit);
    void (*open)(CMainGameLayer&, int unit);
} kWays[] = {
    {Feature::Role, "学秘诀", "秘诀：%d点没用", freePoints,
     [](CMainGameLayer& main, int) { main.openSkillDialog(); }},
    {Feature::Bag, "翻翻背包", "背包：%d人用得上", usefulGoods,
     [](CMainGameLayer& main, int unit) { main.openKitbagOf(unit); }},
    {Feature::Home, "供奉鬼仆", "鬼仆：%d位等级掉队", laggards,
     [](CMainGameLayer& main, int unit) {
         if (main.openBuddyTrainDialog()) main.getBuddyTrainLayer()->ChooseUnit(unit);
     }},
    {Feature::MagicEquipment, "戴鬼器", "鬼器：%d人用得上", usefulMagic,
     [](CMainGameLayer& main, int unit) {
         main.openMagicEquipDialg();
         if (auto* magic = main.getMagicEquipLayer(true)) magic->OnBuddyClicked(unit, 1);
     }},
    {Feature::Gems, "镶宝石", "宝石：空着%d孔", freeGemHoles,
     [](CMainGameLayer& main, int unit) { main.openEquipGemDialg(unit); }},
    {Feature::GhostSouls, "戴鬼魂", "鬼魂：空着%d位", freeSoulHoles,
     [](CMainGameLayer& main, int unit) { main.openGhostSouls(false, unit); }},
};

} // namespace

std::vector<GrowthWay> FindGrowthWays() {
    std::vector<GrowthWay> ways;
    const auto hero = leadHero();
    if (!hero) return ways;
    const auto team = TeamInOrder(hero, hero->get_Buddies());
    for (const auto& way : kWays) {
        if (hero->get_Level() < OpeningLevel(way.feature)) continue;
        int sum = 0, first = 0;
        for (const auto& [unit, fights] : team) {
            const int count = fights ? way.count(*unit) : 0;
            // Remembers the first fighter with something to do, for whom the dialog will open.
            // Counts of 0, 2 and 1 give the second fighter and a sum of 3; members who don't fight
            // count as 0.
            if (count && !sum) first = unit->RankId;
            sum += count;
        }
        if (sum)
            ways.push_back({way.feature, TR(way.name), PYX::FormatGiven(TR(way.text), "%d", sum),
                            first, way.open});
    }
    return ways;
}

} // namespace Hollowmere
