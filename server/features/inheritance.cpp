/*
 * Passes levels, eaten foods, life souls and equipment from one companion to another of the same
 * hero. inherit makes the checks that can refuse the request first and takes the payment last,
 * because the steps after it are not undone. Creating a food or life soul record may move the
 * others, so both records have to exist before references to them are used together.
 */
#include "Classes/rules/inheritance_rules.h"

#include "Classes/att/populace_functions.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/home_souls_rules.h"
#include "server/features/companions.h"
#include "server/features/foods.h"
#include "server/features/home.h"
#include "server/features/wallets.h"
#include "server/reach.h"

#include <algorithm>
#include <utility>

using namespace Hollowmere;

namespace peers {

namespace {

/** A companion takes over the progress of another one. */
class Inheritance : public Feature {
public:
    explicit Inheritance(World& theWorld) : Feature(theWorld) {
        answer(Request::InheritBuddy, &Inheritance::inherit);
    }

private:
    /** The heir's former goods return to the bags. */
    bool hasRoom(const Hero& hero, const Companion& heir, const std::vector<size_t>& slots) {
        // Counted for each bag, because the slots return their goods to different ones: two pieces
        // for a bag with one free place are refused.
        std::array<ptrdiff_t, Wallet_None> returned{};
        for (const size_t slot : slots)
            if (heir.worn.slots[slot]) ++returned[size_t(BagOfEquipment(EquipSlotClassify(slot)))];
        for (const auto bag : {Wallet_Backpack, Wallet_MagicEquipment, Wallet_GhostSouls}) {
            const auto& places = world.get<Wallets>().of(hero, bag).slots;
            const auto free =
                std::ranges::count_if(places, [](const Goods& goods) { return !goods; });
            if (free < returned[size_t(bag)]) return false;
        }
        return true;
    }

    void inherit(Hero& hero, NetPacket_BuddyInherit& request) {
        auto& companions = world.get<Companions>();
        if (!SuggestsInheritance(companions.hired(hero).size()) &&
            !isOffered(world, hero, PopulaceFunction_BuddyInherit_Effector::kClassID))
            return hero.refuse("这里还没有开放");
        // In the request, source is the heir and target is the giver.
        const size_t heirUnit = companions.find(hero, request.source);
        const size_t giverUnit = companions.find(hero, request.target);
        // Zero means not found. A companion can't inherit from itself either, since it would then
        // lose its own levels.
        if (!heirUnit || !giverUnit || heirUnit == giverUnit) return hero.refuse("没有这个鬼仆");
        Companion& heir = *companions.find(hero, heirUnit);
        Companion& giver = *companions.find(hero, giverUnit);
        // Worked out while both still wear their goods, because passGoods changes the slots one by
        // one.
        const std::vector<size_t> worn =
            InheritedSlots(*heir.record(), heir.worn.states(), giver.worn.states());
        if (!hasRoom(hero, heir, worn)) return hero.refuse("背包空间不足");
        const bool perfect = request.flag;
        if (perfect && !hero.pay(Money_Ingots, InheritancePrice(giver.level, heir.level))) return;

        // Called only so that the heir's entry exists; the later lookup then creates nothing that
        // could move `eaten`.
        world.get<Foods>().eatenBy(hero, request.source); // may move the other entry
        EatenFoods& eaten = world.get<Foods>().eatenBy(hero, request.target);
        world.get<Foods>().eatenBy(hero, request.source).InheritFrom(eaten);
        inheritLifeSoul(world.get<Home>().of(hero).LifeSouls, request.source, request.target);
        hero.send(PacketId::InheritBuddy, request);
        passLevels(heir, giver, perfect);
        companions.tellGrowth(hero, heirUnit);
        companions.tellGrowth(hero, giverUnit);
        for (const size_t slot : worn) passGoods(hero, heirUnit, giverUnit, slot);
    }

    static void passLevels(Companion& heir, Companion& giver, bool perfect) {
        const auto grown = [](const Companion& one) {
            return std::pair(one.level, one.experience);
        };
        // Pairs compare the level first, and both values come from the same companion: level 12
        // with 50 experience beats level 11 with 900.
        std::tie(heir.level, heir.experience) = std::max(grown(heir), grown(giver));
        for (size_t group = 0; group < heir.soulSlotLevels.size(); ++group)
            heir.soulSlotLevels[group] =
                std::max(heir.soulSlotLevels[group], giver.soulSlotLevels[group]);
        // After a perfect inheritance the giver keeps its levels; otherwise it starts again at
        // level 1.
        if (perfect) return;
        giver.level = 1;
        giver.experience = 0;
        giver.soulSlotLevels = {};
    }

    static void inheritLifeSoul(HomeLifeSouls& souls, const _GUID& heir, const _GUID& giver) {
        LifeSoulsOf(souls, heir); // the client creates records in the same order
        QVLifeSoulUnit& from = LifeSoulsOf(souls, giver); // may move the other entry
        InheritLifeSouls(LifeSoulsOf(souls, heir), from);
    }

    void passGoods(Hero& hero, size_t heir, size_t giver, size_t slot) {
        auto& wallets = world.get<Wallets>();
        // Both goods are copied before the slots change. The heir's old piece is stowed last, in
        // the room that hasRoom has checked.
        const Goods before = wallets.find(hero, heir, Wallet_Worn)->slots[slot];
        const Goods passed = wallets.find(hero, giver, Wallet_Worn)->slots[slot];
        wallets.put(hero, giver, Wallet_Worn, slot, {});
        wallets.put(hero, heir, Wallet_Worn, slot, passed);
        if (before) wallets.stow(hero, before);
    }
};

} // namespace

std::unique_ptr<Feature> make_inheritance(World& world) {
    return std::make_unique<Inheritance>(world);
}

} // namespace peers
