/*
 * Runs a daily game with three hidden numbers of lamps. The player may pay ingots to raise or
 * double them, then turns cards one by one; when the third is gone, the turn is counted and new
 * cards are dealt. The numbers stay on the server, and the client sees one only in the answer to
 * its flip. Blows, turns and doubling outlast a deal and are reset on the next day.
 */
#include "Classes/netpkt/event_records.h"
#include "Classes/rules/sky_lamp_rules.h"
#include "server/chance.h"
#include "server/feature.h"

#include <numeric>

using namespace Hollowmere;

namespace peers {

namespace {

/** Three cards hide lamps; the player turns them to win the lamps. */
class SkyLamp : public Feature {
public:
    explicit SkyLamp(World& theWorld) : Feature(theWorld) {
        answer(Request::BlowSkylamp, &SkyLamp::blow, Hollowmere::Feature::SkyLamps);
        answer(Request::DoubleSkylamp, &SkyLamp::openDouble, Hollowmere::Feature::SkyLamps);
        answer(Request::FlipSkylampCard, &SkyLamp::flip, Hollowmere::Feature::SkyLamps);
        answer(Request::SkylampCards, &SkyLamp::tellCards);
        answer(Request::SkylampTurns, &SkyLamp::tellTurns);
        subject("Skylamp", &SkyLamp::write);
        order("skylamp", &SkyLamp::set);
    }

private:
    static constexpr int32_t kGone = -1;

    /** In `game`, a card is 0 until it is turned. */
    struct State {
        SkylampState game;
        std::array<int32_t, 3> hidden{2, 3, 5}; // number of lamps
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "blows", game.Blows);
            keep(node, load, "turns", game.Turns);
            keep(node, load, "double", game.Double);
            keep(node, load, "cards", game.Cards);
            keep(node, load, "hidden", hidden);
        }
    };

    static void deal(State& state) {
        state.game.Cards = {};
        // Goes back to 2, 3 and 5, which drops what blows have added, before the cards are mixed.
        state.hidden = State().hidden;
        std::shuffle(state.hidden.begin(), state.hidden.end(), chance());
    }

    /** Writes nothing, because the client requests the cards. */
    void write(const Hero&, XmlNode&) {}

    // Without this, a new hero's first cards would lie in the fixed order 2, 3, 5.
    void born(Hero& hero) override { deal(of_[hero]); }

    void nextDay(Hero& hero) override {
        of_[hero].game = {};
        deal(of_[hero]);
        tell(hero, of_[hero].game.Cards);
    }

    // The cards are passed separately, so that flip() can show a number that the state doesn't
    // hold.
    void tell(Hero& hero, const std::array<int32_t, 3>& cards) {
        const SkylampState& game = of_[hero].game;
        NetPacket_SkylampCard packet;
        packet.blows = uint32_t(game.Blows);
        packet.turns = uint32_t(game.Turns);
        packet.cards = cards;
        packet.doubled = game.Double;
        hero.send(PacketId::SkylampCards, packet);
    }

    void tellCards(Hero& hero, NetPacket_Null&) { tell(hero, of_[hero].game.Cards); }
    void tellTurns(Hero& hero, NetPacket_Null&) {
        hero.send(PacketId::SkylampTurns, NetPacket_Int(of_[hero].game.Turns));
    }

    /** Increases the lamps on all remaining cards. */
    void blow(Hero& hero, NetPacket_Null&) {
        State& state = of_[hero];
        if (!state.game.MayBlow(hero.value(Value_SkyLamps), hero.money(Money_Ingots)))
            return hero.refuse("现在不能吹天灯");
        // The price is taken before the count goes up, so it is the price of this blow and not of
        // the next.
        hero.changeMoney(Money_Ingots, -state.game.BlowPriceNow());
        ++state.game.Blows;
        for (int32_t& lamps : state.hidden) lamps += SkylampState::kMoreByBlow;
        tell(hero, state.game.Cards);
    }

    void openDouble(Hero& hero, NetPacket_Null&) {
        State& state = of_[hero];
        if (!state.game.MayDouble(hero.value(Value_SkyLamps), hero.money(Money_Ingots)))
            return hero.refuse("现在不能开启双倍收获");
        hero.changeMoney(Money_Ingots, -SkylampState::kDoublePrice);
        state.game.Double = true;
        tell(hero, state.game.Cards);
    }

    /** The card's lamps are only visible in this answer; later it counts as turned. */
    void flip(Hero& hero, NetPacket_Int& wish) {
        State& state = of_[hero];
        // A negative number becomes a large one. MayFlip() has to refuse cards above 2, because
        // `card` is an index below.
        const auto card = unsigned(wish.value);
        if (!state.game.MayFlip(hero.value(Value_SkyLamps), card)) {
            tell(hero, state.game.Cards);
            return hero.refuse("这盏灯已经飞走了");
        }
        // A card with 5 lamps gives 10 when the harvest is doubled.
        const int32_t lamps = state.hidden[card] * (state.game.Double ? 2 : 1);
        hero.setValue(Value_SkyLamps, hero.value(Value_SkyLamps) + lamps);
        // A copy, so the number goes to the client but not into the saved cards, where this one is
        // marked as gone afterwards.
        std::array<int32_t, 3> shown = state.game.Cards;
        shown[card] = lamps;
        tell(hero, shown);
        state.game.Cards[card] = kGone;
        // Cards count 0 while they lie and -1 when they are gone. After two flips the sum is -2,
        // which is more than -3, so the turn goes on; after the third it is -3.
        if (std::accumulate(state.game.Cards.begin(), state.game.Cards.end(), 0) > 3 * kGone)
            return;
        ++state.game.Turns;
        deal(state);
    }

    /** "skylamp 3": three turns were used today. */
    bool set(Hero& hero, std::istream& words) {
        if (!(words >> of_[hero].game.Turns)) return false;
        tell(hero, of_[hero].game.Cards);
        return true;
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_sky_lamp(World& world) {
    return std::make_unique<SkyLamp>(world);
}

} // namespace peers
