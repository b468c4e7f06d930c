/*
 * Serves tables whose dishes are eaten one after another, where each new dish takes a won fight.
 * DinnerState holds the table, the dishes eaten now, the most eaten at this table and the resets
 * of the day. eat advances through a table, reset starts it again for ingots, and nextTable moves
 * on once it is empty. Each change is followed by tell, so that the client shows the same numbers.
 */
#include "Classes/netpkt/event_records.h"
#include "Classes/rules/banquet_rules.h"
#include "framework/path.h"
#include "server/drops.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/fights.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Tables with dishes, each guarded by a ghost. A hero who has beaten it once eats that dish
 *  without a fight from then on. */
class Banquet : public Feature {
public:
    explicit Banquet(World& theWorld) : Feature(theWorld) {
        // The full name is needed: inside this class, Feature alone means the base class.
        answer(Request::EatNextDish, &Banquet::eat, Hollowmere::Feature::Banquet);
        answer(Request::ResetDinner, &Banquet::reset, Hollowmere::Feature::Banquet);
        answer(Request::BuyAtBanquet, &Banquet::buy, Hollowmere::Feature::Banquet);
        answer(Request::NextTable, &Banquet::nextTable, Hollowmere::Feature::Banquet);
        subject("Dinner", &Banquet::write);
        order("dinner", &Banquet::set);
    }

private:
    static const auto& tables() { return theAtt.List<DinnerAttribute>().Records(); }

    void write(const Hero& hero, XmlNode& root) { of_[hero].SerializeXml(root, 0); }

    void tell(Hero& hero) {
        const DinnerState& state = of_[hero];
        NetPacket_FlushDinner packet;
        packet.values = {state.MostDishes, state.Table, state.Dishes, state.Resets};
        hero.send(PacketId::ResetDinner, packet);
    }

    void nextDay(Hero& hero) override {
        // Only the count of resets starts anew; the dishes already eaten stay eaten on the next
        // day.
        of_[hero].Resets = 0;
        tell(hero);
    }

    void eat(Hero& hero, NetPacket_Null&) {
        DinnerState& state = of_[hero];
        if (state.Table >= tables().size() || state.IsTableEmpty()) {
            tell(hero);
            return hero.refuse("这一桌已经吃完了");
        }
        const DinnerAttribute& table = *tables()[state.Table];
        const ActivityBattleAttribute& guard = table.Stages[state.Dishes];
        Award prize = prizeOf(guard);
        Fights& fights = world.get<Fights>();
        // With 17 eaten and 18 as the most, this dish needs no fight, and both numbers are 18
        // afterwards. The next dish does need one, and a victory makes both 19.
        const bool isBeaten = state.Dishes < state.MostDishes;
        if (!isBeaten) {
            const Battle battle =
                fights.fightFor(hero, _pyxFileGetRelativePathA("scene/", table.strScene).c_str(),
                                monsters(guard.Formation));
            prize = Fights::praised(std::move(prize), battle);
            // The battle is shown even if it is lost. The method then ends without a reward, and
            // the same guard waits at the next try.
            fights.show(hero, prize, battle, guard, Fights::kBanquet);
            if (!battle.won) return tell(hero);
        }
        fights.reward(hero, prize);
        if (isBeaten) fights.show(hero, prize, Fights::kBanquet);
        ++state.Dishes;
        state.MostDishes = std::max(state.MostDishes, state.Dishes);
        tell(hero);
        world.get<Activities>().count(hero, Activity::DineAtBanquet);
    }

    /** The client has already changed its display, so it gets the state even after a refusal. */
    void reset(Hero& hero, NetPacket_Null&) {
        DinnerState& state = of_[hero];
        const auto price = state.ResetPrice();
        if (!price || !state.MayReset(hero.vipLevel())) {
            hero.refuse("今天不能再重置了");
        } else if (hero.pay(Money_Ingots, *price)) {
            // MostDishes stays as it is, so dishes whose guards were beaten need no fight in the
            // new round.
            state.Dishes = 0;
            ++state.Resets;
        }
        tell(hero);
    }

    void nextTable(Hero& hero, NetPacket_Null&) {
        DinnerState& state = of_[hero];
        const size_t next = size_t(state.Table) + 1;
        if (!state.IsTableEmpty() || next >= tables().size() ||
            hero.level() < tables()[next]->MinLevel)
            return hero.refuse("还不能去下一桌");
        state.Table = uint32_t(next);
        // MostDishes counts for one table. If it stayed, the guards of the next table would pass
        // for beaten.
        state.Dishes = state.MostDishes = 0;
        tell(hero);
    }

    /** The goods of all tables that the hero has reached. */
    void buy(Hero& hero, NetPacket_IntInt& wish) {
        // As unsigned numbers, negative ones become huge: -1 turns into 4294967295 and fails the
        // range tests below.
        const auto table = uint32_t(wish.first), line = uint32_t(wish.second);
        if (table > of_[hero].Table || table >= tables().size() ||
            line >= tables()[table]->Exchange.Items.size())
            return hero.refuse("没有这件物品");
        world.get<Awards>().sell(hero, tables()[table]->Exchange.Items[line]);
    }

    /** "dinner 0 17 18": the first table, with 17 dishes eaten now and 18 at most before. */
    bool set(Hero& hero, std::istream& words) {
        DinnerState& state = of_[hero];
        if (!(words >> state.Table >> state.Dishes >> state.MostDishes)) return false;
        tell(hero);
        return true;
    }

    OfEachHero<DinnerState> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_banquet(World& world) {
    return std::make_unique<Banquet>(world);
}

} // namespace peers
