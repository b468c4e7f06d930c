/*
 * Runs a mine with two pages, the first yielding forge stones and the second ghost crystals for
 * the free dig. Its state lies in the hero's HomeState: Bits holds kBitsOfPage flags for each
 * page, and Bombings holds two counters of 16 bits. A click arrives at actAtHome(), which leads to
 * pick() or bomb(); both change the state, hand over the yield through bringUp() and send the new
 * state with tellMine(). tick() brings miners back when the hero's VIP level allows more bombings.
 */
#include "Classes/rules/mine_rules.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/home.h"

#include <cstdlib>

using namespace Hollowmere;

namespace peers {

namespace {

/** The mine below the workshop: one free dig each day, and miners for hire. */
class Mine : public Feature, public HomeActivity {
public:
    explicit Mine(World& theWorld) : Feature(theWorld) { order("mine", &Mine::enrich); }

private:
    static constexpr int32_t kMiners = 0xF << Mine_Miners; // bits of the first page

    Home& home() const { return world.get<Home>(); }

    bool actAtHome(Hero& hero, HomeFuncEvent what, int32_t how) override {
        if (what != Home_Mine) return false;
        // The number of a flag across both pages: divided by kBitsOfPage it gives the page, and
        // the remainder gives the flag within that page.
        const auto bit = unsigned(how);
        const VipCapability* vip = hero.vip();
        const bool hasRoom = hero.money(Money_GhostCrystals) < Hero::kMostMoney;
        // Null means no objection. An empty text also stops the action, but without a message to
        // the player.
        if (const char* reason = MineObjection(home().of(hero), bit, hasRoom, vip)) {
            if (*reason) hero.refuse(reason);
        } else if (const MinerAttribute* miner = MinerOf(bit)) {
            if (IsMinerForHire(bit, *vip))
                bomb(hero, bit / HomeMine::kBitsOfPage, *miner, vip->MineBombings);
            else
                hero.refuse("你的VIP等级不足");
        } else if (bit % HomeMine::kBitsOfPage == Mine_Picking) {
            pick(hero, bit / HomeMine::kBitsOfPage);
        }
        return true;
    }

    void pick(Hero& hero, unsigned page) {
        HomeState& state = home().of(hero);
        // The free dig is spent by clearing its flag on this page; the other flags stay as they
        // are.
        state.Mine.Bits &= ~(1 << (page * HomeMine::kBitsOfPage + Mine_Picking));
        const int found =
            RaisedYield(state.GetHomeFuncData(page ? HomeFunc_Crystals : HomeFunc_ForgeStones),
                        state.GetHomeFuncData(HomeFunc_MineRate));
        bringUp(hero, page ? 0 : found, page ? found : 0);
        tellMine(hero);
    }

    void bomb(Hero& hero, unsigned page, const MinerAttribute& miner, int32_t bombingsOfDay) {
        // The sign of the price selects the currency: 20 costs 20 ingots, -500 costs 500 in paper
        // money. Nothing else has changed yet if the hero can't pay.
        const bool ingots = miner.Price > 0;
        if (!hero.pay(ingots ? Money_Ingots : Money_Paper, std::abs(miner.Price))) return;
        HomeState& state = home().of(hero);
        // The mark left by the previous miner must be read before setMark() replaces it further
        // down. Without a mark the yield counts once.
        const int times = std::max(MineMultiplier(state.Mine, page), 1);
        const int bonus = state.GetHomeFuncData(HomeFunc_MineRate);
        // Page 0 adds 1 and page 1 adds 65536, so each page counts in its own half of the number.
        state.Mine.Bombings += 1u << 16 * page;
        bringUp(hero, times * RaisedYield(miner.Yields[0], bonus),
                times * RaisedYield(miner.Yields[1], bonus));
        // The drawn number is 0 in 80 of 100 cases, 1 in 15 and 2 in 5, and setMark() uses it as
        // the position of the flag.
        setMark(state.Mine, page, drawMark());
        if (int32_t(state.Mine.BombingsOf(page)) >= bombingsOfDay) // the miners leave
            state.Mine.Bits &= ~(kMiners << page * HomeMine::kBitsOfPage);
        tellMine(hero);
        world.get<Activities>().count(hero, Activity::Mine);
    }

    /** With a higher VIP level, more bombings are allowed on the same day. */
    void tick() override {
        for (const auto& hero : world.heroes()) {
            const VipCapability* vip = hero->inWorld() ? hero->vip() : nullptr;
            if (!vip) continue;
            HomeMine& mine = home().of(*hero).Mine;
            const int32_t before = mine.Bits;
            // Setting flags that are already set changes nothing, so this can run at every tick;
            // the comparison with the earlier bits keeps the client from being told each time.
            for (const unsigned page : {0u, 1u})
                if (int32_t(mine.BombingsOf(page)) < vip->MineBombings)
                    mine.Bits |= kMiners << page * HomeMine::kBitsOfPage;
            if (mine.Bits == before) continue;
            tellMine(*hero);
            world.noteChange();
        }
    }

    /** A miner sometimes leaves a mark that increases the yield of the next one. */
    static unsigned drawMark() { return std::discrete_distribution<unsigned>{80, 15, 5}(chance()); }

    /** `mark` is 0, Mine_Doubled or Mine_Quadrupled. */
    static void setMark(HomeMine& mine, unsigned page, unsigned mark) {
        const unsigned first = page * HomeMine::kBitsOfPage;
        // Both marks are cleared first, so a page has at most one.
        mine.Bits &= ~(1 << (first + Mine_Doubled) | 1 << (first + Mine_Quadrupled));
        if (mark) mine.Bits |= 1 << (first + mark);
    }

    void bringUp(Hero& hero, int32_t stones, int32_t crystals) {
        home().changeAmount(hero, HomeValue_ForgeStones, stones);
        // Crystals beyond the hero's limit are lost: with room for 30, a yield of 50 brings 30.
        crystals = std::min(crystals, Hero::kMostMoney - hero.money(Money_GhostCrystals));
        if (crystals) hero.changeMoney(Money_GhostCrystals, crystals);
    }

    void tellMine(Hero& hero) {
        const HomeMine& mine = home().of(hero).Mine;
        home().tell(hero, Home_Mine, mine.Bits, int32_t(mine.Bombings));
    }

    /** "mine 0 2": the next miner on page 0 finds four times as much; 1 means twice as much. */
    bool enrich(Hero& hero, std::istream& words) {
        unsigned page = 0, mark = 0;
        if (!(words >> page >> mark) || page > 1 || mark > Mine_Quadrupled) return false;
        setMark(home().of(hero).Mine, page, mark);
        tellMine(hero);
        return true;
    }
};

} // namespace

std::unique_ptr<Feature> make_mine(World& world) {
    return std::make_unique<Mine>(world);
}

} // namespace peers
