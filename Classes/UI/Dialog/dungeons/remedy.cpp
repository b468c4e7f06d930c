/*
 * Picks one piece of advice for a team that is too weak, together with the action behind its
 * button. FindRemedy looks at the whole team and FindForgeRemedy at the given fighters. Both
 * return an empty Remedy when they have nothing to offer, so callers test the text before they use
 * the action.
 */
#include "Classes/UI/Dialog/dungeons/remedy.h"

#include "Classes/UI/Dialog/can_do/growth_ways.h"
#include "Classes/UI/Dialog/fights/ways_to_strength.h"
#include "Classes/UI/Dialog/forging/equipment_forge_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

Remedy FindRemedy(QVHeroUnit& hero) {
    constexpr const char* kSomebodyRests = "DeployFormat"; // a tip
    // The first cause that applies wins: somebody who rests comes before poor equipment, and
    // equipment before the other ways to grow.
    if (hero.get_Tipinfo().FindTipinfo(kSomebodyRests))
        return {TR("有人歇着"), [](CMainGameLayer& main) { main.openFeature(Feature::Formation); }};
    if (const Lack lack = EquipmentLack(); !lack.text.IsEmpty())
        return {lack.way == Feature::Bag ? TR("翻翻背包") : TR("去强化"),
                std::ranges::find(kWaysToStrength, lack.way, &WayToStrength::feature)->open};
    if (const auto ways = FindGrowthWays(); !ways.empty())
        return {ways.front().name,
                [way = ways.front()](CMainGameLayer& main) { way.open(main, way.unit); }};
    return {};
}

Remedy FindForgeRemedy(bool forWeapons,
                       const std::vector<std::shared_ptr<QVEquipableUnit>>& fighters) {
    constexpr size_t kWeapon = EquipSlot_FirstOrdinary, kLast = EquipSlot_LastOrdinary;
    const auto found = std::ranges::find_if(fighters, [forWeapons](const auto& fighter) {
        // The first ordinary slot is the weapon, and the slots after it up to the last count as
        // clothes.
        return forWeapons ? IsForgeOfUse(fighter, kWeapon, kWeapon, kFairlyForged)
                          : IsForgeOfUse(fighter, kWeapon + 1, kLast, kFairlyForged);
    });
    if (found == fighters.end() || !IsFeatureOpen(Feature::Forging)) return {};
    return {forWeapons ? TR("磨兵器") : TR("添衣裳"),
            [forWeapons, unit = int((*found)->RankId)](CMainGameLayer& main) {
                if (!main.openEquipForgeDialg(unit) || forWeapons) return;
                main.getEquipForgeLayer()->chooseClothes();
            }};
}

} // namespace Hollowmere
