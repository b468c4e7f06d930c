/*
 * Sells random ghost souls and lets one soul grow by devouring others. A draw first reserves free
 * slots, then takes the money, then fills the slots; luck and the flags of used draws, both kept
 * in the hero's state, can improve the quality. Raising a soul makes all its checks before it
 * changes the bag, so a refusal costs nothing. The client gets the state after a draw, at a new
 * day and on request.
 */
#include "Classes/rules/ghost_souls_rules.h"

#include "Classes/att/goods_statistics.h"
#include "Classes/netpkt/event_records.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/bag.h"
#include "server/features/forging.h"
#include "server/features/wallets.h"

#include <algorithm>
#include <set>

using namespace Hollowmere;

namespace peers {

namespace {

/** The kinds of draws, by their number in requests. */
struct Draw {
    MoneyClassify money;
    int32_t souls;
    // The four values are different powers of two, so State::used can track each kind separately:
    // 5 = 4 + 1 means that kinds 0 and 2 have been drawn.
    int32_t usedBit;                 // bit in the flags that the client gets
    std::array<double, 5> qualities; // probability of each quality
    int32_t firstQuality;            // quality of one of the souls in the first draw
};
// Weights for the qualities 1 to 5, each row with a sum of 100. Paper money cannot buy quality 5,
// and an ingot draw reaches quality 4 or better in 13 + 2 = 15 of 100 cases.
constexpr std::array<double, 5> kForMoney{60, 30, 9, 1, 0}, kForIngots{10, 40, 35, 13, 2};
// The number in a request is an index into this table, so the order of the rows is part of the
// protocol.
constexpr Draw kDraws[] = {
    {Money_Paper, 1, 4, kForMoney, 2},
    {Money_Ingots, 1, 8, kForIngots, 3},
    {Money_Paper, 10, 1, kForMoney, 3},
    {Money_Ingots, 10, 2, kForIngots, 4},
};
constexpr int32_t kPaperPrice = 500, kIngotPrice = 20; // price of one soul
/** Luck grows with each draw without a good soul. At full luck the next soul is a good one. */
constexpr int32_t kFullLuck = 60, kGoodQuality = 4;

/** A soul in the bag can also be raised by exactly three others: then the packet contains four
 *  slots instead of the list. */
struct RaiseRequest : NetPacket_GhostSoulLevelUp {
    bool OnRead(NetReadStream& stream) override {
        // Kept because the first attempt advances the stream even if it fails; the second has to
        // start at the same place.
        NetReadStream again = stream;
        // Requiring that nothing is left over keeps four plain slots from being taken for a list
        // that happens to be readable.
        if (NetPacket_GhostSoulLevelUp::OnRead(stream) && stream.left() == 0) return true;
        NetPacket_4Int places;
        if (!places.OnRead(again)) return false;
        // The caller's stream has to end up behind the four slots that were read from the copy.
        stream = again;
        const auto& [raised, first, second, third] = places.values;
        unit = kInBag;
        slot = uint32_t(raised);
        eatenSlots = {uint32_t(first), uint32_t(second), uint32_t(third)};
        return true;
    }
};

/** Empty when there is no soul of that quality. */
Goods findSoul(int32_t quality) {
    // All items of the quality have the same chance, and so have the kinds that the chosen soul
    // allows.
    std::vector<const ItemAttribute*> souls;
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (item->Slot == EquipSlot_GhostSoul && item->Quality == quality)
            souls.push_back(item.get());
    if (souls.empty()) return {};
    Goods soul(*anyOf(souls));
    GoodsDetails details = soul.details();
    const auto& kinds = soul.item()->GhostSoulKinds;
    details.GhostSoulAttType = kinds.empty() ? 0 : uint32_t(anyOf(kinds));
    soul.setDetails(details);
    return soul;
}

/** Ghost souls: drawing them, and letting them devour each other. */
class GhostSouls : public Feature {
public:
    explicit GhostSouls(World& theWorld) : Feature(theWorld) {
        answer(Request::RaiseGhostSoul, &GhostSouls::raise, Hollowmere::Feature::GhostSouls);
        answer(Request::DrawGhostSouls, &GhostSouls::draw, Hollowmere::Feature::DrawSouls);
        answer(Request::GhostSoulState, &GhostSouls::tellAll);
        subject("GhostSoul", &GhostSouls::write);
    }

private:
    struct State {
        // Only drawn starts again each day. Luck and the used flags stay, so the better first draw
        // of each kind happens once per hero.
        int32_t luck = 0, drawn = 0, used = 0; // drawn today
        // These names go both into the saved state and, through write, to the client.
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "Lucky", luck);
            keep(node, load, "UseNum", drawn);
            keep(node, load, "HaveUse10", used);
        }
    };

    void write(const Hero& hero, XmlNode& root) {
        of_[hero].SerializeXml(root, 0);
        keepValue(root, "CopperCost", kPaperPrice);
        keepValue(root, "GoldCost", kIngotPrice);
        keepValue(root, "NeedItemGUID", Forging::soulSlotMaterial()->Guid);
    }

    void nextDay(Hero& hero) override {
        of_[hero].drawn = 0;
        tell(hero);
    }

    bool activityIsOn() const {
        return IsSoulActivityOn(theAtt.GhostSoulActivity, uint64_t(world.now()));
    }

    void tell(const Hero& hero) {
        const State& state = of_[hero];
        NetPacket_GhostSoul_RefreshAll packet;
        packet.luck = state.luck;
        packet.activity = activityIsOn();
        packet.drawsUsed = state.drawn;
        hero.send(PacketId::GhostSoulState, packet);
    }
    void tellAll(Hero& hero, NetPacket_Null&) { tell(hero); }

    Goods drawOne(State& state, const Draw& draw) {
        std::discrete_distribution<int32_t> any(draw.qualities.begin(), draw.qualities.end());
        // The distribution yields 0 to 4, the qualities count from 1.
        int32_t quality = any(chance()) + 1;
        state.luck += activityIsOn() ? 2 : 1;
        // Luck of 59 becomes 60 and raises a quality of 2 to 4, while a 5 stays a 5. Starting from
        // 0, a good soul thus comes within 60 draws, or within 30 during the activity, which adds
        // 2 each time.
        if (state.luck >= kFullLuck) quality = std::max(quality, kGoodQuality);
        // A good soul that came by chance also uses up the luck.
        if (quality >= kGoodQuality) state.luck = 0;
        return findSoul(quality);
    }

    void draw(Hero& hero, NetPacket_Int& kind) {
        if (kind.value < 0 || kind.value >= int32_t(std::size(kDraws))) return;
        const Draw& draw = kDraws[kind.value];
        std::vector<uint32_t> free;
        const auto& slots = world.get<Wallets>().of(hero, Wallet_GhostSouls).slots;
        // Collects just as many free slots as there are souls. This happens before the payment, so
        // that nobody pays for souls without room.
        for (uint32_t slot = 0; slot < slots.size() && free.size() < size_t(draw.souls); ++slot)
            if (!slots[slot]) free.push_back(slot);
        if (free.size() < size_t(draw.souls)) return hero.refuse("魂魄背包空间不足");
        // Ten souls cost kPaidOfTenSouls times the price of one, not the sum of ten single draws.
        const int32_t price = (draw.money == Money_Paper ? kPaperPrice : kIngotPrice) *
                              (draw.souls > 1 ? kPaidOfTenSouls : 1);
        if (!hero.pay(draw.money, price)) return;

        State& state = of_[hero];
        NetPacket_GhostSoul_RandSoulResult result;
        result.value = kind.value;
        for (const uint32_t slot : free) {
            // Applies to one soul of the first draw of this kind. The first ten for ingots thus
            // contain one of quality 4 and nine random ones. The promised soul skips drawOne and
            // leaves the luck unchanged.
            const bool promised = slot == free.front() && !(state.used & draw.usedBit);
            const Goods soul = promised ? findSoul(draw.firstQuality) : drawOne(state, draw);
            world.get<Wallets>().put(hero, 0, Wallet_GhostSouls, slot, soul, 1);
            result.first.push_back(slot);
            result.second.push_back(Wallet_GhostSouls);
        }
        // Set after the loop, which still needs to know whether this is the first draw.
        state.used |= draw.usedBit;
        state.drawn += draw.souls;
        hero.send(PacketId::DrawGhostSouls, result);
        tell(hero);
        // Counts souls rather than requests, so a draw of ten counts as ten.
        world.get<Activities>().count(hero, Activity::DrawGhostSoul, draw.souls);
    }

    /** One soul devours others from the bag. The answer ends the client's waiting in any case. */
    void raise(Hero& hero, RaiseRequest& request) {
        NetPacket_GhostSoulLevelUpRt eaten;
        eaten.wallet = Wallet_GhostSouls;
        const std::string reason = devour(hero, request);
        // After a refusal the list stays empty, so the client removes no souls.
        if (reason.empty())
            eaten.eatenSlots = request.eatenSlots;
        else
            hero.refuse(reason);
        hero.send(PacketId::RaiseGhostSoul, eaten);
    }

    /** Returns the reason for a refusal; empty after success. */
    std::string devour(Hero& hero, const NetPacket_GhostSoulLevelUp& request) {
        Bag& bag = world.get<Bag>();
        const bool worn = request.unit != request.kInBag;
        const auto soul = bag.find(hero, worn ? request.unit : 0,
                                   worn ? Wallet_Worn : Wallet_GhostSouls, request.slot);
        if (!soul || soul->goods.item()->Slot != EquipSlot_GhostSoul) return "没有这个魂魄";
        GoodsDetails details = soul->goods.details();
        const SoulGrowth before{details.GhostSoulLv, details.GhostExp};
        if (before.level >= kHighestGhostSoul) return "魂魄已经是最高等级";

        // The set reveals repeated slots: 4, 4, 7 shrinks to two entries and is refused, since one
        // soul would otherwise nourish twice. A soul in the bag may not eat itself either; for a
        // worn one, an equal slot number means another wallet.
        const std::set<uint32_t> slots(request.eatenSlots.begin(), request.eatenSlots.end());
        if (slots.empty() || slots.size() != request.eatenSlots.size() ||
            (!worn && slots.contains(request.slot)))
            return "请选择要吞噬的魂魄";
        uint64_t gain = 0;
        // This loop only checks and adds up. Nothing is removed until every soul has passed, so
        // one bad choice refuses the whole meal.
        for (const uint32_t slot : slots) {
            const auto food = bag.find(hero, 0, Wallet_GhostSouls, slot);
            if (!food) return "没有这个魂魄";
            if (!MayDevour(*soul->goods.item(), *food->goods.item()))
                return "低品质魂魄无法吞噬高品质魂魄";
            gain += SoulNourishment(*food->goods.item(), food->goods.details().GhostExp);
        }
        const SoulGrowth after =
            FeedSoul(*soul->goods.item(), before, uint32_t(std::min<uint64_t>(gain, UINT32_MAX)));
        details.GhostSoulLv = after.level;
        details.GhostExp = after.experience;
        Goods grown = soul->goods;
        grown.setDetails(details);
        bag.put(hero, *soul, grown);
        // The client itself empties these slots when it gets the answer.
        for (const uint32_t slot : slots)
            world.get<Wallets>().of(hero, Wallet_GhostSouls).slots[slot] = {};
        return {};
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_ghost_souls(World& world) {
    return std::make_unique<GhostSouls>(world);
}

} // namespace peers
