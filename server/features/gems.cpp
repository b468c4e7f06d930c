/*
 * Digs holes into worn equipment, puts gems in and takes them out, and combines two equal gems
 * into one of the next level. The holes are a list of item GUIDs in the details of the goods,
 * where a default _GUID marks an empty hole. Requests change a copy of that list, and setHoles
 * stores it as the last change, so a refusal leaves the equipment as it was.
 */
#include "Classes/att/item_rules.h"
#include "server/features/awards.h"
#include "server/features/bag.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Holes in worn equipment, and the gems in them. */
class Gems : public Feature {
public:
    explicit Gems(World& theWorld) : Feature(theWorld) {
        answer(Request::ComposeGems, &Gems::compose);
        answer(Request::InlayGem, &Gems::inlay, Hollowmere::Feature::Gems);
        answer(Request::DigHole, &Gems::dig, Hollowmere::Feature::Gems);
        answer(Request::ComposeAllGems, &Gems::composeAll);
    }

private:
    Wallets& wallets() { return world.get<Wallets>(); }

    /** Equipment with holes that a unit wears. */
    std::optional<Place> findWorn(Hero& hero, int unit, int64_t slot) {
        const auto place = world.get<Bag>().find(hero, size_t(unit), Wallet_Worn, size_t(slot));
        // Gems is optional: an empty list means that no hole has been dug yet, while a missing one
        // means equipment without holes. The refusal is sent here, so callers simply return when
        // they get nothing.
        if (place && place->goods.details().Gems) return place;
        hero.refuse("没有这件装备");
        return {};
    }

    void setHoles(Hero& hero, const Place& place, const std::vector<_GUID>& holes) {
        Goods goods = place.goods;
        // Starts from the existing details, so that everything except the holes is kept.
        GoodsDetails details = goods.details();
        details.Gems = holes;
        goods.setDetails(details);
        world.get<Bag>().put(hero, place, goods);
    }

    /** The request has unit and slot. */
    void dig(Hero& hero, NetPacket_IntInt& request) {
        const auto place = findWorn(hero, request.first, request.second);
        if (!place) return;
        std::vector<_GUID> holes = *place->goods.details().Gems;
        if (holes.size() >= place->goods.item()->InlaySlotCount)
            return hero.refuse("没有可以打孔的位置了");
        // The price depends on the number of holes that exist already. Paying comes after the last
        // refusal, so nobody pays for a hole that cannot be dug.
        if (!hero.pay(Money_Ingots, DigHolePrice(holes.size()))) return;
        holes.emplace_back();
        setHoles(hero, *place, holes);
        hero.send(PacketId::DigHole, request);
    }

    void inlay(Hero& hero, NetPacket_InalyGem& request) {
        const auto place = findWorn(hero, request.unit, request.wornSlot);
        if (!place) return;
        std::vector<_GUID> holes = *place->goods.details().Gems;
        // The same field has two meanings: the hole to empty when a gem is taken out, and the slot
        // in the gem wallet when one is put in.
        if (!request.inlay) {
            const size_t hole = request.gemSlotOrHole;
            const auto* gem =
                hole < holes.size() ? theAtt.Find<ItemAttribute>(holes[hole]) : nullptr;
            // The gem must reach the wallet before its hole is emptied; if it cannot be given, it
            // stays in the equipment.
            if (!gem || !wallets().give(hero, gem)) return hero.refuse("不能取下这颗宝石");
            holes[hole] = {};
            return setHoles(hero, *place, holes);
        }
        const auto gem = world.get<Bag>().find(hero, 0, Wallet_Gems, request.gemSlotOrHole);
        // The client does not choose the hole; the first empty one is used.
        const auto free = std::find(holes.begin(), holes.end(), _GUID{});
        if (!gem || gem->goods.item()->GemClassify == 0 || free == holes.end())
            return hero.refuse("不能镶嵌这颗宝石");
        // A piece of equipment holds one gem of each GemClassify. With gems of classes 1 and 2
        // inside, another of class 2 is refused even if a hole is free.
        for (const _GUID& inlaid : holes) {
            const auto* other = theAtt.Find<ItemAttribute>(inlaid);
            if (other && other->GemClassify == gem->goods.item()->GemClassify)
                return hero.refuse("装备上已镶嵌了同类别的宝石");
        }
        *free = gem->goods.item()->Guid;
        wallets().take(hero, gem->goods.item());
        setHoles(hero, *place, holes);
    }

    /** Combines gems of the bag into `count` gems of the next level. */
    void composeFromBag(Hero& hero, const ItemAttribute* gem, int32_t count) {
        const auto* next =
            gem && gem->GemClassify ? theAtt.Find<ItemAttribute>(gem->GuidForge) : nullptr;
        if (!next || count == 0) return hero.refuse("宝石数量不足");
        // Both changes go into one award: a count of 3 takes six gems and adds three of the next
        // level.
        world.get<Awards>().give(hero, Award().add(gem, -2 * count).add(next, count));
    }

    void compose(Hero& hero, NetPacket_ComposeGems& request) {
        const auto* gem = theAtt.Find<ItemAttribute>(request.gemId);
        // A negative slot means that both gems come from the bag. Otherwise one is in a hole and
        // the bag supplies the second.
        if (request.wornSlot < 0) return composeFromBag(hero, gem, 1);
        const auto place = findWorn(hero, request.unit, request.wornSlot);
        if (!place) return;
        std::vector<_GUID> holes = *place->goods.details().Gems;
        const auto hole = size_t(request.hole);
        const auto* next = gem ? theAtt.Find<ItemAttribute>(gem->GuidForge) : nullptr;
        // Taking the gem comes last in the condition, so it leaves the bag only if the hole really
        // contains its equal and a next level exists.
        if (!next || hole >= holes.size() || holes[hole] != gem->Guid || !wallets().take(hero, gem))
            return hero.refuse("宝石数量不足");
        holes[hole] = next->Guid;
        setHoles(hero, *place, holes);
    }

    void composeAll(Hero& hero, NetPacket_ComposeGems& request) {
        const auto* gem = theAtt.Find<ItemAttribute>(request.gemId);
        // An odd gem stays behind: seven give a count of 3. With fewer than two, the count is 0
        // and composeFromBag refuses.
        composeFromBag(hero, gem, gem ? wallets().count(hero, *gem) / 2 : 0);
    }
};

} // namespace

std::unique_ptr<Feature> make_gems(World& world) {
    return std::make_unique<Gems>(world);
}

} // namespace peers
