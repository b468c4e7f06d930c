/*
 * Computes the level, the gains by elixirs and the fight statistics of a buddy, at present and
 * after an inheritance. GrowthOf hands the buddy's own values to growth. GrowthAfterInheritance
 * first plays the inheritance through on copies of the worn slots, the eaten foods and the life
 * souls, then hands the results to the same function, so both sets of values can be compared. The
 * units themselves stay unchanged.
 */
#include "Classes/UI/Dialog/companions/inheritance_preview.h"

#include "Classes/rules/home_souls_rules.h"
#include "Classes/rules/inheritance_rules.h"
#include "Classes/subject/foods_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// The foods count twice on purpose of display: alone as foods, and within stats. A buddy without a
// master gets no team bonus.
Growth growth(const QVBuddyUnit& buddy, int level, const BattleData& foods,
              const BattleData& lifeSoul, const SlotStates& worn) {
    const BuddyAttribute& record = *buddy.get_BuddyAttribute();
    const auto master = buddy.get_Master();
    BattleData added = WornStatistics(worn, record);
    added += foods;
    added += lifeSoul;
    if (master) added += master->get_SubjectTeamBD();
    return {level, foods, FighterStatistics(record, level, added)};
}

// Returns a copy; if any lookup fails, the buddy counts as one that has eaten nothing.
EatenFoods eatenBy(const QVBuddyUnit& buddy) {
    const auto master = buddy.get_Master();
    const auto foods = master ? master->QuerySubject<QVFoodsSubject>("Foods") : nullptr;
    const auto eaten =
        foods ? foods->getUnit(master->get_EquipableUnit(unsigned(buddy.RankId))) : nullptr;
    return eaten ? EatenFoods(*eaten) : EatenFoods();
}

QVLifeSoulUnit lifeSoulsOf(const QVBuddyUnit& buddy) {
    const auto master = buddy.get_Master();
    const auto home = master ? master->get_Home() : nullptr;
    const auto* souls = home ? FindLifeSouls(home->LifeSouls, buddy.GetBuddyIdentify()) : nullptr;
    return souls ? *souls : QVLifeSoulUnit();
}

} // namespace

Growth GrowthOf(const QVBuddyUnit& buddy) {
    return growth(buddy, buddy.get_Level(), buddy.FoodsBD, buddy.LifeSoulBD, buddy.wornStates());
}

std::pair<Growth, Growth> GrowthAfterInheritance(const QVBuddyUnit& heir,
                                                 const QVBuddyUnit& giver) {
    SlotStates heirWorn = heir.wornStates(), giverWorn = giver.wornStates();
    // The exchange empties the giver's slot, so that no piece counts for both buddies.
    for (const size_t slot : InheritedSlots(*heir.get_BuddyAttribute(), heirWorn, giverWorn))
        heirWorn[slot] = std::exchange(giverWorn[slot], {});
    EatenFoods giverEaten = eatenBy(giver), heirEaten = eatenBy(heir);
    heirEaten.InheritFrom(giverEaten);
    BattleData foods;
    heirEaten.fillBattleData(foods);
    QVLifeSoulUnit heirSouls = lifeSoulsOf(heir), giverSouls = lifeSoulsOf(giver);
    InheritLifeSouls(heirSouls, giverSouls);
    BattleData ofHeir, ofGiver;
    heirSouls.fillBattleData(ofHeir);
    giverSouls.fillBattleData(ofGiver);
    // The heir never loses levels: 3 and 40 give 40, 50 and 40 leave 50. The giver restarts at
    // level 1 without foods, but keeps whatever slots and souls weren't passed on.
    return {growth(heir, std::max(heir.get_Level(), giver.get_Level()), foods, ofHeir, heirWorn),
            growth(giver, 1, {}, ofGiver, giverWorn)};
}

} // namespace Hollowmere
