#include "server/drops.h"

#include "server/chance.h"
#include "server/records.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr uint32_t kAlways = 10'000;

const ItemCountDroprate* drawOne(const ItemSetAttribute& set) {
    uint32_t all = 0;
    for (const ItemCountDroprate& item : set.Items) all += item.DropRate;
    if (all == 0) return nullptr;
    size_t place = drawBelow(all);
    for (const ItemCountDroprate& item : set.Items) {
        if (place < item.DropRate) return &item;
        place -= item.DropRate;
    }
    return nullptr;
}

} // namespace

std::vector<std::pair<const ItemAttribute*, int32_t>> drawDrops(GoodsDropInstance drops) {
    std::vector<std::pair<const ItemAttribute*, int32_t>> drawn;
    const auto add = [&](const ItemCountDroprate& drop) {
        if (const auto* item = theAtt.Find<ItemAttribute>(drop.GuidItem))
            drawn.emplace_back(item, int32_t(drop.ItemCount));
    };
    drops.MergeDropItems();
    for (const ItemCountDroprate& drop : drops.Items)
        if (drawBelow(kAlways) < drop.DropRate) add(drop);
    for (const ItemSetCountDroprate& drop : drops.ItemSets) {
        const auto* set = theAtt.Find<ItemSetAttribute>(drop.GuidItemSet);
        if (!set || drawBelow(kAlways) >= drop.DropRate) continue;
        for (uint32_t i = 0; i < drop.ItemSetCount; ++i)
            if (const ItemCountDroprate* item = drawOne(*set)) add(*item);
    }
    return drawn;
}

Award prizeOf(const ActivityBattleAttribute& battle) {
    Award prize;
    prize.add(Money_Paper, battle.Money).add(Value_Experience, battle.Exp);
    prize.add(Money_GhostCrystals, battle.Ghosts);
    for (const auto& [item, count] : drawDrops(battle.Drop)) prize.add(item, count);
    return prize;
}

} // namespace peers
