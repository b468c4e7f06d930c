/*
 * Lets heroes spend three kinds of souls on lasting progress, which strengthen adds to the battle
 * data of their units. Actions at home enter through actAtHome, and their handlers check that the
 * function is open and the price can be met before they change the state and tell the client. Life
 * souls are won on reels: pull settles the price through pay, sums up the points of many turns,
 * and gives one further turn to teach, which can raise a soul of the chosen unit. Both kinds of
 * turn come from turn, where a journey's order takes the place of chance.
 */
#include "server/features/home_souls.h"

#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/home_records.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/companions.h"
#include "server/features/formations.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

// One pull plays ten turns, so a large order of ten pulls plays a hundred.
constexpr int32_t kTurnsOfPull = 10;
constexpr int32_t kFirstFreePulls = 10;

} // namespace

SoulHouse::SoulHouse(World& theWorld) : Feature(theWorld) {
    order("souls", &SoulHouse::orderSouls);
    order("reels", &SoulHouse::orderReels);
}

bool SoulHouse::isOpen(Hero& hero, HomeFuncClassify function) {
    if (home().of(hero).GetHomeFuncData(function)) return true;
    hero.refuse("功能尚未开启");
    return false;
}

bool SoulHouse::actAtHome(Hero& hero, HomeFuncEvent what, int32_t how) {
    switch (what) {
    case Home_SkySoulPoint:
        openSkyPoint(hero);
        return true;
    case Home_BuyEarthSoul:
        buyEarthSouls(hero, how);
        return true;
    case Home_EarthSoulLevel:
        raiseEarthLevel(hero);
        return true;
    case Home_PullLifeSouls:
        // Unsigned, because pull shifts the number and tests its bits.
        pull(hero, uint32_t(how));
        return true;
    case Home_LifeSoulLevel:
        raiseLifeLevel(hero, size_t(uint32_t(how)));
        return true;
    default:
        return false;
    }
}

// Sky and earth souls count for whichever unit is asked for, while life souls belong to a single
// one and are found by its GUID.
void SoulHouse::strengthen(const Hero& hero, size_t unit, BattleData& sum) {
    const HomeState& state = home().of(hero);
    sum += SkySoulStatistics(state.Souls);
    sum += EarthSoulStatistics(state.Souls);
    const auto who = identify(hero, unit);
    if (const auto* souls = who ? FindLifeSouls(state.LifeSouls, *who) : nullptr) {
        // The life souls fill a record of their own, so the sum is right whether fillBattleData
        // adds to its argument or overwrites it.
        BattleData own;
        souls->fillBattleData(own);
        sum += own;
    }
}

void SoulHouse::born(Hero& hero) {
    home().of(hero).LifeSouls.FreeChances = kFirstFreePulls;
}

void SoulHouse::nextDay(Hero& hero) {
    const HomeState& state = home().of(hero);
    // While life souls are closed, the blue points bring no pulls.
    const int32_t more =
        state.GetHomeFuncData(HomeFunc_LifeSoul) ? state.GetHomeFuncData(HomeFunc_BluePoint) : 0;
    const int32_t count = state.LifeSouls.FreeChances;
    // The limit stops the daily gift but takes nothing away. If it were 30, then 25 and 10 more
    // would give 30, while 40 would stay 40.
    if (more) setFreePulls(hero, std::max(count, std::min(count + more, HomeLifeSouls::kMostFree)));
}

// Sky souls

void SoulHouse::openSkyPoint(Hero& hero) {
    if (!isOpen(hero, HomeFunc_SkySoul)) return;
    HomeState& state = home().of(hero);
    // The points open in a fixed order, with one numbering that runs through both groups. A number
    // without a row in the table means that all are open.
    const int number = NextSkySoulPoint(state);
    const SkySoulBDAttribute* point = SkySoulPoint(number);
    if (!point) return hero.refuse("你的天魂已完全开启");
    if (int64_t(state.Souls.SkySoul) < point->Price) return hero.refuse("你的天魂不足");
    home().changeAmount(hero, HomeValue_SkySoul, -point->Price);
    const int first = FirstSkySoulPoints();
    const bool second = number >= first;
    // The second group has its own bits, counted from zero again. If the first group had 60
    // points, number 62 would be bit 2 of SkySoul2Bit. The 64-bit one in the shift is needed for
    // rows above 31.
    const int row = second ? number - first : number;
    (second ? state.Souls.SkySoul2Bit : state.Souls.SkySoulBit) |= uint64_t(1) << row;
    // The row counts within its group, so the event has to say which group is meant.
    home().tell(hero, second ? Home_SkySoul2Point : Home_SkySoulPoint, row);
    // The hero may have learned the formation in another way.
    const auto* formation = theAtt.Find<FormationIntensifyAttribute>(point->Guid);
    if (!point->Kind && formation) world.get<Formations>().learn(hero, *formation);
}

// Earth souls

void SoulHouse::buyEarthSouls(Hero& hero, int32_t offer) {
    if (!isOpen(hero, HomeFunc_EarthSoul)) return;
    constexpr int32_t kMostOffers = 8; // limit of the client's protocol
    HomeState& state = home().of(hero);
    if (AreEarthSoulsComplete(state.Souls)) return hero.refuse("已没有可开启的地魂点");
    // The offer is also the number of a bit in EarthSoulBit, so it has to stay below 8.
    if (offer < 0 || offer >= std::min(kMostOffers, int32_t(theAtt.EarthSoulBuys.size()))) return;
    if (state.Souls.EarthSoulBit >> offer & 1) return hero.refuse("今天已购买过");
    const EarthSoulBuyAtt& row = theAtt.EarthSoulBuys[size_t(offer)];
    // The yellow points are a percentage, and the division drops the fraction: 50 souls at 15
    // percent bring 7 more.
    const int32_t more = row.Amount * state.GetHomeFuncData(HomeFunc_YellowPoint) / 100;
    Award purchase;
    purchase.add(MoneyClassify(row.MoneyT), -row.Price).add(HomeValue_EarthSoul, row.Amount + more);
    if (!world.get<Awards>().give(hero, purchase)) return;
    // Marked only after the purchase has succeeded, so a failed payment leaves the offer open.
    // Offer 3 sets the bit with the value 8.
    state.Souls.EarthSoulBit |= uint8_t(1 << offer);
    // The client gets the whole set of bits, not the number of the offer.
    home().tell(hero, Home_BuyEarthSoul, state.Souls.EarthSoulBit);
}

void SoulHouse::raiseEarthLevel(Hero& hero) {
    if (!isOpen(hero, HomeFunc_EarthSoul)) return;
    HomeSouls& souls = home().of(hero).Souls;
    if (AreEarthSoulsComplete(souls)) return hero.refuse("已没有可开启的地魂点");
    // The price stands in the row of the present level, unlike that of life souls, which stands in
    // the row of the level to be reached.
    const int32_t price = theAtt.EarthSoulBDs[souls.EarthSoulLevel].Price;
    if (int64_t(souls.EarthSoul) < price) return hero.refuse("你的地魂不足");
    home().changeAmount(hero, HomeValue_EarthSoul, -price);
    home().tell(hero, Home_EarthSoulLevel, int32_t(++souls.EarthSoulLevel));
    world.get<Activities>().count(hero, Activity::DrawEarthSoul);
}

// Life souls

std::optional<_GUID> SoulHouse::identify(const Hero& hero, size_t unit) const {
    return world.get<Companions>().identify(hero, unit);
}

void SoulHouse::raiseLifeLevel(Hero& hero, size_t unit) {
    const auto who = identify(hero, unit);
    if (!isOpen(hero, HomeFunc_LifeSoul) || !who) return;
    HomeLifeSouls& all = home().of(hero).LifeSouls;
    const QVLifeSoulUnit* souls = FindLifeSouls(all, *who);
    // A unit without a record counts as level 0, so its first level is 1.
    const size_t next = souls ? souls->Level + size_t(1) : 1;
    // The last row is the highest level: with 11 rows, levels up to 10 can be reached.
    if (next >= theAtt.LifeSoulUpLevs.size()) return hero.refuse("已升至最高命魂等级");
    const int32_t price = theAtt.LifeSoulUpLevs[next].Price;
    if (home().amount(hero, HomeValue_LifeSoul) < price) return hero.refuse("你的命魂不足");
    home().changeAmount(hero, HomeValue_LifeSoul, -price);
    // This creates a missing record, and does so only after the price has been taken.
    LifeSoulsOf(all, *who).Level = uint32_t(next);
    // The level takes the low 8 bits and the unit those above: unit 2 at level 5 is 517.
    home().tell(hero, Home_LifeSoulLevel, int32_t(unit << 8 | next));
}

void SoulHouse::setFreePulls(Hero& hero, int32_t count) {
    home().of(hero).LifeSouls.FreeChances = count;
    // A hero who is not in the world gets the new count without a message.
    if (hero.inWorld()) home().tell(hero, Home_LifeSoulChances, count);
}

int32_t SoulHouse::pay(Hero& hero, bool ingots, int32_t pulls) {
    HomeLifeSouls& souls = home().of(hero).LifeSouls;
    // The number may become smaller than what was asked for, so the caller has to play the number
    // returned.
    pulls = LifeSoulPullsLeft(souls, hero.vip(), ingots, pulls);
    if (pulls < 1) {
        hero.refuse(ingots ? "今天的元宝拉杆次数已经用完了" : "你的次数不足");
        return 0;
    }
    // Ingots are taken before PaidPulls grows, so a failed payment doesn't use up any of the day's
    // paid pulls.
    if (!ingots)
        setFreePulls(hero, souls.FreeChances - pulls);
    else if (!hero.pay(Money_Ingots, pulls * kLifeSoulPullPrice))
        return 0;
    else
        souls.PaidPulls += pulls;
    return pulls;
}

/** The request has the unit, and flags for ten pulls and for ingots. The new amount of life souls
 *  is sent after the turns, because the client's animation needs this order. */
void SoulHouse::pull(Hero& hero, uint32_t how) {
    constexpr uint32_t kLarge = 2, kIngots = 4;
    // The unit starts at bit 4: for unit 1, ten pulls with ingots are 16 + 2 + 4 = 22.
    const size_t unit = how >> 4;
    // teach relies on this check, because it uses the result of identify without testing it.
    if (!isOpen(hero, HomeFunc_LifeSoul) || !identify(hero, unit)) return;
    const int32_t pulls = pay(hero, how & kIngots, how & kLarge ? 10 : 1);
    if (pulls == 0) return;
    NetPacket_LifeSoulPushTimes turns;
    // Read after the payment, so the number already includes these pulls.
    turns.paidPulls = home().of(hero).LifeSouls.PaidPulls;
    int32_t won = 0;
    for (int32_t i = 0; i < pulls * kTurnsOfPull; ++i) {
        const LifeSoulPull one = turn();
        turns.results.push_back(one.result());
        won += one.points();
    }
    hero.send(PacketId::LifeSoulPushTimes, turns);
    home().changeAmount(hero, HomeValue_LifeSoul, won);
    // This turn is drawn in addition to those in the packet, and its points are not part of the
    // winnings.
    teach(hero, unit, turn(), pulls);
    world.get<Activities>().count(hero, Activity::DrawLifeSoul, pulls);
}

void SoulHouse::teach(Hero& hero, size_t unit, LifeSoulPull turn, int32_t pulls) {
    // A triple gives 100 for each pull, so after ten pulls it is worth 1000.
    constexpr uint32_t kExperience[] = {0, 20, 100}; // indexed by the number of matching symbols
    constexpr int32_t kPrize = 5;                    // life souls, multiplied by the new level
    if (turn.match) {
        QVLifeSoulUnit& souls = LifeSoulsOf(home().of(hero).LifeSouls, *identify(hero, unit));
        // A soul that was never raised starts at level 1, so the first level that can earn a prize
        // is 2.
        uint32_t level = std::max(souls.Levels[turn.symbol], 1u), reached = 0;
        uint32_t experience =
            souls.Experiences[turn.symbol] + kExperience[turn.match] * uint32_t(pulls);
        const auto highest = uint32_t(HighestLifeSoul(souls.Level));
        const int32_t* needed = nullptr;
        // One gain can raise several levels. A missing row, or one that isn't positive, ends the
        // loop.
        while ((needed = RowOrLast(theAtt.LifeSoul_Exp, int(level))) && *needed > 0 &&
               experience >= uint32_t(*needed)) {
            if (level >= highest) { // the rest waits for the next order
                // At the limit set by the unit's life soul level, the experience is cut to exactly
                // what the next level needs.
                experience = uint32_t(*needed);
                break;
            }
            experience -= uint32_t(*needed);
            // The numbers of the new levels are added up: from level 3 to 5 this is 4 + 5 = 9,
            // which earns 45 life souls.
            reached += ++level;
        }
        souls.setLevExp(turn.symbol, level, experience);
        NetPacket_LifeSoulLevExp packet;
        packet.unit = int32_t(unit);
        packet.soul = turn.symbol;
        packet.level = level;
        packet.experience = experience;
        hero.send(PacketId::LifeSoulLevExp, packet);
        home().changeAmount(hero, HomeValue_LifeSoul, int32_t(reached) * kPrize);
    }
    // Sent without a match too, so the client learns the result of the last turn in either case.
    home().tell(hero, Home_LifeSoulPull, turn.result());
}

LifeSoulPull SoulHouse::turn() {
    constexpr int kAll = 100, kPairs = 35, kTriples = 5;
    if (ordered_ >= 0) return LifeSoulPull::of(unsigned(ordered_));
    // Draws from 0 to 34 are pairs, 35 to 39 triples, and the others no match. The symbol is drawn
    // only when it is needed.
    const auto drawn = int(drawBelow(kAll));
    if (drawn >= kPairs + kTriples) return {};
    return {drawn < kPairs ? LifeSoulPull::kPair : LifeSoulPull::kTriple,
            uint8_t(drawBelow(LifeSoulPull::kSymbols))};
}

// Orders of journeys

/** "souls 天 500": adds 500 sky souls; also 地, 命 and 次, the free pulls. */
bool SoulHouse::orderSouls(Hero& hero, std::istream& words) {
    std::string kind;
    int32_t change = 0;
    if (!(words >> kind >> change)) return false;
    if (kind == "次") {
        // The number is added to the present count and, unlike the daily gift, is not held to the
        // limit.
        setFreePulls(hero, home().of(hero).LifeSouls.FreeChances + change);
        return true;
    }
    const HomeValue value = kind == "天"   ? HomeValue_SkySoul
                            : kind == "地" ? HomeValue_EarthSoul
                                           : HomeValue_LifeSoul;
    home().changeAmount(hero, value, change);
    return true;
}

/** "reels 2 6": from now on three times symbol 6; 1 means a pair, 0 no match. */
bool SoulHouse::orderReels(Hero&, std::istream& words) {
    int match = 0, symbol = 0;
    if (!(words >> match >> symbol)) return false;
    // Packed in the form that LifeSoulPull::of takes: symbol 6 with match 2 is 98.
    ordered_ = symbol << 4 | match;
    return true;
}

std::unique_ptr<Feature> make_home_souls(World& world) {
    return std::make_unique<SoulHouse>(world);
}

} // namespace peers
