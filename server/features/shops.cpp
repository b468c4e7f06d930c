#include "Classes/att/populace_functions.h"
#include "Classes/netpkt/common_records.h"
#include "server/feature.h"
#include "server/features/awards.h"
#include "server/reach.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Characters sell the goods in the tables. */
class Shops : public Feature {
public:
    explicit Shops(World& theWorld) : Feature(theWorld) { answer(Request::BuyGoods, &Shops::buy); }

private:
    /** The second number contains the index of the character's function in its low half, and the
     *  row of its shop in the high half. */
    void buy(Hero& hero, NetPacket_IntIntGuid& wish) {
        // The dialog for gems opens the jeweller's shop from everywhere on his map.
        const Reached person =
            reach(world, hero, hero.scene, uint32_t(wish.first), Distance::SameMap);
        const size_t index = uint32_t(wish.second) & 0xFFFF, line = uint32_t(wish.second) >> 16;
        REF<PopulaceFunctionEffector> function;
        if (person && person->record->Guid == wish.guid && index < person->functions.size())
            function = offer(world, hero, person->functions[index]);
        const auto* shop = dynamic_cast<PopulaceFunction_Shop_Effector*>(function.get());
        if (!shop || line >= shop->Goods.Items.size()) return hero.refuse("没有这件物品");
        world.get<Awards>().sell(hero, shop->Goods.Items[line]);
    }
};

} // namespace

std::unique_ptr<Feature> make_shops(World& world) {
    return std::make_unique<Shops>(world);
}

} // namespace peers
