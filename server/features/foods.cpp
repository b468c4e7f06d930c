/*
 * Counts the elixirs that each unit of a hero has eaten, in one record per unit, found by the
 * unit's GUID. objection has to pass before eat is called, because eat looks the unit up again
 * without testing that it exists. strengthen turns the counts into battle values and adds them to
 * the unit's sum.
 */
#include "server/features/foods.h"

#include "Classes/att/item_effectors.h"
#include "Classes/netpkt/home_records.h"
#include "server/features/companions.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

// Appends a record at the first lookup of a unit, so even a mere check by objection creates one.
// The reference points into the vector, and a later call for a new unit can invalidate it.
EatenFoods& Foods::eatenBy(const Hero& hero, const _GUID& unit) {
    auto& all = of_[hero].eaten;
    const auto known = std::ranges::find(all, unit, &EatenFoods::Identity);
    if (known != all.end()) return *known;
    all.emplace_back().Identity = unit;
    return all.back();
}

std::string Foods::objection(const Hero& hero, size_t unit, const Item_Foods_Effector& food) {
    const auto guid = world.get<Companions>().identify(hero, unit);
    if (!guid || !EatenFoods::Exists(food.Classify, food.Lev)) return "这件物品不能使用";
    const FoodsAttribute* row = RowOrLast(theAtt.Foods, int(food.Lev));
    if (!row || hero.level() < row->RequireLevel()) return "等级不足";
    const EatenFoods& eaten = eatenBy(hero, *guid);
    // With a limit of 5, a count of 4 passes and a count of 5 is refused.
    if (eaten.Counts[size_t(food.Classify)][food.Lev] >= EatenFoods::GetLimit(food.Lev))
        return "这种丹药不能再吃了";
    return {};
}

void Foods::eat(Hero& hero, size_t unit, const Item_Foods_Effector& food) {
    const auto guid = world.get<Companions>().identify(hero, unit);
    EatenFoods& eaten = eatenBy(hero, *guid);
    eaten.addEatCount(FoodsClassify(food.Classify), food.Lev);
    NetPacket_EatFoods packet;
    packet.unit = uint8_t(unit);
    packet.kind = uint8_t(food.Classify);
    packet.index = uint8_t(food.Lev);
    packet.count = uint8_t(eaten.Counts[size_t(food.Classify)][food.Lev]);
    hero.send(PacketId::EatFoods, packet);
}

void Foods::strengthen(const Hero& hero, size_t unit, BattleData& sum) {
    const auto guid = world.get<Companions>().identify(hero, unit);
    for (const EatenFoods& eaten : of_[hero].eaten) {
        if (!guid || eaten.Identity != *guid) continue;
        BattleData gain;
        eaten.fillBattleData(gain);
        sum += gain;
    }
}

std::unique_ptr<Feature> make_foods(World& world) {
    return std::make_unique<Foods>(world);
}

} // namespace peers
