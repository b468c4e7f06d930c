/*
 * Runs a ranking in which heroes fight for places. places_ holds the units in order, and
 * Value_Rank of each hero repeats his position counted from 1, so both must change together. On
 * each tick newcomers are added at the end and, when the time has come, the ranks are settled; the
 * award waits in the hero's state until he follows the tip. A challenge refers to the list that
 * sendOpponents stored last, is checked against the current ranking, and may exchange two places.
 * Changes to a hero's counters or rank are followed by tell, which updates his client.
 */
#include "server/features/arena.h"

#include "Classes/netpkt/battle_records.h"
#include "Classes/rules/arena_rules.h"
#include "framework/local_time.h"
#include "server/features/activities.h"
#include "server/features/announcements.h"
#include "server/features/awards.h"
#include "server/features/fights.h"
#include "server/features/missions.h"
#include "server/features/powers.h"
#include "server/features/tips.h"
#include "server/opening.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

// Heroes get a place from level 11 on.
constexpr int32_t kHighestClosedLevel = 10;
constexpr int kSettlementMinute = 21 * 60;
constexpr size_t kMostReports = 6; // limit of the client
constexpr size_t kMostUncollected = 7;
constexpr const char* kGround = "arena.scene";
constexpr const char* kAwardTip = "AthleticsAward";

/** Two gifts on a line, so that no amount is torn from its name. */
std::string inPairs(std::string gifts) {
    // Turns each second space into a line break: "a b c d" becomes "a b", then "c d" on the next
    // line.
    bool ends = false;
    for (char& letter : gifts) {
        if (letter != ' ') continue;
        if (ends) letter = '\n';
        ends = !ends;
    }
    return gifts;
}

/** The award for one fight; the loser gets a smaller one. */
NetPacket_AthleticsAward prizeOf(int32_t level, bool won) {
    // At level 20 a victory gives 800 paper money and 20 prestige, a defeat 300 and 5.
    NetPacket_AthleticsAward prize;
    prize.won = won;
    prize.paperMoney = uint32_t(level) * (won ? 40 : 15);
    prize.prestige = won ? 20 : 5;
    return prize;
}

/** The awards for several settlements; each rank is that of one day. */
Award awardFor(const std::vector<int32_t>& ranks) {
    Award award;
    for (const int32_t rank : ranks) {
        // Ranks are stored, not awards, so the amounts come from the table as it is at the time of
        // the call. A rank that has no row adds nothing.
        const AthleticsAwardAttribute* row = FindArenaAward(rank);
        if (!row) continue;
        award.add(Money_Paper, row->Money).add(Value_Prestige, row->Prestige);
        for (const ItemCountDroprate& item : row->Items)
            if (const auto* record = theAtt.Find<ItemAttribute>(item.GuidItem))
                award.add(record, int32_t(item.ItemCount));
    }
    return award;
}

// `place` is an index from 0, unlike Value_Rank: 0 gives "第1名".
std::string rankText(size_t place) {
    return "第" + std::to_string(place + 1) + "名";
}

} // namespace

void Arena::Report::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "text", text);
    keep(node, load, "battle", battle);
}

void Arena::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "used", used);
    keep(node, load, "bought", bought);
    keep(node, load, "cooldown", cooldownEnd);
    keep(node, load, "earned", earned);
    keep(node, load, "shown", shown);
    keepEach(node, load, "report", history);
}

void Arena::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "places", places_);
    keep(node, load, "settlement", settlement_);
}

Arena::Arena(World& theWorld) : Feature(theWorld) {
    answer(Request::ArenaOpponents, &Arena::sendOpponents);
    answer(Request::ArenaChallenge, &Arena::challenge, Hollowmere::Feature::Arena);
    answer(Request::EndArenaCooldown, &Arena::endCooldown, Hollowmere::Feature::Arena);
    answer(Request::BuyArenaChallenge, &Arena::buyChallenge, Hollowmere::Feature::Arena);
    answer(Request::ArenaHistory, &Arena::sendHistory);
    answer(Request::BuyInArena, &Arena::buyGoods, Hollowmere::Feature::Arena);
    subject("Athletics", &Arena::write);
    Feature::order("arena", &Arena::order);
}

// Units whose hero is not found are left out, so an index in the result can differ from the place.
// Use Value_Rank for the rank.
std::vector<Hero*> Arena::ranking() const {
    std::vector<Hero*> heroes;
    for (const uint32_t unit : places_)
        if (Hero* hero = world.findHero(unit)) heroes.push_back(hero);
    return heroes;
}

// Writes the same five values that tell sends in its packet; a new one belongs in both.
void Arena::write(const Hero& hero, XmlNode& root) {
    State& state = of_[hero];
    int32_t rank = hero.value(Value_Rank);
    auto settlement = uint64_t(PYX::WallClock(int64_t(settlement_)));
    keep(root, 0, "CC", state.used);
    keep(root, 0, "AC", state.bought);
    keep(root, 0, "CD", state.cooldownEnd);
    keep(root, 0, "ST", settlement);
    keep(root, 0, "AR", rank);
}

void Arena::tell(const Hero& hero) {
    const State& state = of_[hero];
    NetPacket_AthleticsRecord record;
    record.rank = uint32_t(hero.value(Value_Rank));
    record.challengesUsed = state.used;
    record.challengesBought = state.bought;
    record.coolDownEnd = state.cooldownEnd;
    record.secondTime = uint64_t(PYX::WallClock(int64_t(settlement_)));
    hero.send(PacketId::AthleticsRecord, record);
}

// Places

void Arena::tick() {
    welcomeNewcomers();
    // A new arena has settlement_ 0, so its first tick calls settle, which then only fixes the
    // time.
    if (world.now() >= int64_t(settlement_)) settle();
}

/** The strongest ones are added first, so that the original residents are sorted. */
void Arena::welcomeNewcomers() {
    std::vector<std::pair<int32_t, Hero*>> newcomers;
    for (const auto& hero : world.heroes())
        if (hero->level() > kHighestClosedLevel && hero->value(Value_Rank) == 0)
            newcomers.emplace_back(world.get<Powers>().of(*hero), hero.get());
    // Heroes of equal power keep their order in the world's list.
    std::stable_sort(newcomers.begin(), newcomers.end(),
                     [](const auto& one, const auto& other) { return one.first > other.first; });
    for (const auto& [power, hero] : newcomers) {
        places_.push_back(hero->unitId);
        place(*hero, places_.size() - 1);
    }
}

// Sets one side only. Whoever moves a hero must also place the one who stood there, or two heroes
// have the same rank. places_ must already have this index, which is why welcomeNewcomers appends
// first.
void Arena::place(Hero& hero, size_t place) {
    places_[place] = hero.unitId;
    hero.setValue(Value_Rank, int32_t(place + 1));
    tell(hero);
}

/** The ranks are rewarded once a day. All days that a stopped server has missed count as one. */
void Arena::settle() {
    const bool isFirst = settlement_ == 0;
    const int64_t today = PYX::LocalDay(world.now());
    // The next 21:00 after now: at 8:00 it is today's, at 21:00 or later tomorrow's. It is set
    // before the awards, so the next tick doesn't settle again.
    settlement_ = uint64_t(PYX::LocalTime(today, kSettlementMinute));
    if (int64_t(settlement_) <= world.now())
        settlement_ = uint64_t(PYX::LocalTime(today + 1, kSettlementMinute));
    world.noteChange();
    for (Hero* hero : ranking()) {
        tell(*hero);
        if (isFirst || !FindArenaAward(hero->value(Value_Rank)) ||
            !isOpenTo(world, *hero, Hollowmere::Feature::Arena))
            continue;
        std::vector<int32_t>& earned = of_[*hero].earned;
        // The rank is fixed here; a place lost later doesn't reduce the award. After seven
        // uncollected days the oldest one is dropped.
        earned.push_back(hero->value(Value_Rank));
        if (earned.size() > kMostUncollected) earned.erase(earned.begin());
        // Covers all the uncollected ranks, while the sentence below names just the latest. That
        // one is stored from 1, hence the - 1 for rankText.
        const Award award = world.get<Awards>().asShown(*hero, awardFor(earned));
        world.get<Tips>().add(*hero, kAwardTip, "竞技场",
                              "你在竞技场站住了" + rankText(size_t(earned.back() - 1)) + "。\n" +
                                  inPairs(award.describe()));
    }
}

void Arena::tipFollowed(Hero& hero, const std::string& kind) {
    if (kind != kAwardTip) return;
    Awards& awards = world.get<Awards>();
    // The exchange empties the list, so following a tip again grants nothing from the same ranks.
    // asShown is applied as in settle, where the text was made.
    awards.grant(hero, awards.asShown(hero, awardFor(std::exchange(of_[hero].earned, {}))));
}

void Arena::nextDay(Hero& hero) {
    // The cooldown, the uncollected ranks and the reports outlast the day.
    of_[hero].used = of_[hero].bought = 0;
    tell(hero);
}

// Fights

/** The opponents ranked above the hero. The heroes at the top get each other as opponents. */
std::vector<uint32_t> Arena::opponentsOf(const Hero& hero) const {
    const auto rank = size_t(hero.value(Value_Rank));
    // With six opponents, rank 10 gives end 9 and begin 3, which are ranks 4 to 9. Rank 3 gives 0
    // to 6, ranks 1 to 6, and so includes the hero himself. A short ranking gives a shorter list.
    const size_t end = std::min(std::max(rank, kArenaOpponents + 1) - 1, places_.size());
    const size_t begin = end - std::min(end, kArenaOpponents);
    return {places_.begin() + ptrdiff_t(begin), places_.begin() + ptrdiff_t(end)};
}

void Arena::sendOpponents(Hero& hero, NetPacket_Null&) {
    // Stored because the client later sends only a number from this list; see challenge.
    of_[hero].shown = opponentsOf(hero);
    NetPacket_AthleticsForward packet;
    for (const uint32_t unit : of_[hero].shown) {
        const Hero* other = world.findHero(unit);
        if (!other) continue;
        auto& row = packet.opponents.emplace_back();
        row.name = XString(other->name);
        row.rank = uint16_t(other->value(Value_Rank));
        row.level = uint16_t(other->level());
        row.shownValue = uint32_t(world.get<Powers>().of(*other));
        row.look = other->look();
    }
    hero.send(PacketId::ArenaOpponents, packet);
}

/** Number 6 is the first opponent in the list, 5 the second one and so on, however long the list
 *  is. */
void Arena::challenge(Hero& hero, NetPacket_Int& number) {
    State& state = of_[hero];
    // A number above kArenaOpponents or below zero wraps or exceeds the list, and fails the
    // comparison with its size.
    const size_t row = kArenaOpponents - size_t(number.value);
    Hero* other = row < state.shown.size() ? world.findHero(state.shown[row]) : nullptr;
    if (!other || hero.value(Value_Rank) == 0) return hero.refuse("没有这个对手");
    if (other == &hero) return hero.refuse("不能挑战自己");
    // The ranking may have changed since the list was shown. Then the hero gets a new list, and
    // the attempt isn't counted.
    if (const auto now = opponentsOf(hero); std::ranges::find(now, other->unitId) == now.end()) {
        NetPacket_Null others;
        sendOpponents(hero, others);
        return hero.refuse("名次有变动，请重新选择对手");
    }
    if (state.used >= kArenaChallenges) return hero.refuse("挑战次数已经使用完毕");
    if (world.now() < int64_t(state.cooldownEnd)) return hero.refuse("你之前挑战失败，请稍等");

    Fights& fights = world.get<Fights>();
    const Battle battle = fights.fightFor(hero, kGround, fights.teamOf(*other));
    // Counted only after all the checks. Used attempts and the cooldown, which follows a defeat
    // only, must be set before endChallenge, because that sends them to the client.
    ++state.used;
    if (!battle.won) state.cooldownEnd = uint64_t(world.now()) + kArenaMinutesAfterLoss * 60;
    // Shown and granted from the same object, so that both amounts agree.
    const NetPacket_AthleticsAward prize = prizeOf(hero.level(), battle.won);
    fights.show(hero, prize, battle);
    world.get<Awards>().grant(hero, Award()
                                        .add(Money_Paper, int32_t(prize.paperMoney))
                                        .add(Value_Prestige, int32_t(prize.prestige)));
    world.get<Activities>().count(hero, Activity::FightInArena);
    endChallenge(hero, *other, battle);
    world.get<Missions>().foughtInArena(hero, battle.won);
}

/** Both heroes find the fight in their reports. Whoever beats a higher one takes its place. */
void Arena::endChallenge(Hero& hero, Hero& other, const Battle& battle) {
    // Read before the calls of place below, which overwrite Value_Rank. If the fifth beats the
    // second, from is 4 and to is 1: they exchange places, and the third and fourth stay. Beating
    // somebody lower changes nothing.
    const auto from = size_t(hero.value(Value_Rank)) - 1, to = size_t(other.value(Value_Rank)) - 1;
    const bool changes = battle.won && to < from;
    const _GUID record = world.get<Fights>().remember(battle, hero.name + "挑战" + other.name +
                                                                  (battle.won ? "，胜" : "，败"));
    report(hero,
           "你挑战" + other.name + (battle.won ? "获胜" : "，败下阵来") +
               (changes ? "，\n升到" + rankText(to) : ""),
           record);
    report(other,
           hero.name + (battle.won ? "挑战你获胜" : "挑战你，败下阵来") +
               (changes ? "，\n你落到" + rankText(from) : ""),
           record);
    if (changes) {
        // Both calls are needed for the exchange; place also tells each hero, as the other branch
        // does.
        place(other, from);
        place(hero, to);
        if (to == 0) world.get<Announcements>().tellAll(hero.name + "登上了竞技场的第一位！");
    } else {
        tell(hero);
        tell(other);
    }
}

// A fight is in the reports of both heroes, so its number can appear twice, until one of them
// drops it.
void Arena::listBattles(std::vector<_GUID>& numbers) {
    for (const auto& hero : world.heroes())
        for (const Report& report : of_[*hero].history) numbers.push_back(report.battle);
}

void Arena::report(Hero& hero, const std::string& text, const _GUID& battle) {
    auto& history = of_[hero].history;
    // The newest report comes first; the seventh pushes out the oldest.
    history.insert(history.begin(), {text, battle});
    if (history.size() > kMostReports) history.pop_back();
}

void Arena::sendHistory(Hero& hero, NetPacket_Null&) {
    NetPacket_AthleticsHistory packet;
    for (const Report& report : of_[hero].history)
        packet.fights.push_back({XString(report.text), report.battle});
    hero.send(PacketId::ArenaHistory, packet);
}

// For ingots

void Arena::endCooldown(Hero& hero, NetPacket_Null&) {
    const VipCapability* vip = hero.vip();
    if (!vip || !vip->ArenaCooldown) return hero.refuse("vip级别过低,无法冷却时间");
    const int64_t price = ArenaCooldownPrice(of_[hero].cooldownEnd, world.now());
    // Nothing to pay for: no charge and no refusal.
    if (price <= 0) return;
    if (!hero.pay(Money_Ingots, int32_t(price))) return;
    of_[hero].cooldownEnd = 0;
    tell(hero);
}

void Arena::buyChallenge(Hero& hero, NetPacket_Null&) {
    State& state = of_[hero];
    const VipCapability* vip = hero.vip();
    // A purchase takes back one used attempt instead of raising the limit, so with none used the
    // counter would fall below zero. After 3 used and 0 bought, it leaves 2 and 1.
    if (state.used == 0) return hero.refuse("无须购买挑战次数");
    if (!vip || int64_t(state.bought) >= vip->ArenaPurchases)
        return hero.refuse("购买挑战次数达到上限");
    // Nothing changes unless the payment succeeds.
    if (!hero.pay(Money_Ingots, kArenaChallengePrice)) return;
    --state.used;
    ++state.bought;
    tell(hero);
}

/** Only the first record has goods for sale. */
void Arena::buyGoods(Hero& hero, NetPacket_Int& line) {
    const auto& records = theAtt.List<AthleticsAwardAttribute>().Records();
    // As unsigned, a negative line becomes a huge number and is refused along with those past the
    // end.
    if (hero.value(Value_Rank) == 0 || records.empty() ||
        size_t(uint32_t(line.value)) >= records[0]->Exchange.Items.size())
        return hero.refuse("没有这件物品");
    world.get<Awards>().sell(hero, records[0]->Exchange.Items[size_t(line.value)]);
}

/** "arena 3": the hero exchanges ranks with the third. "arena 3 听雨" does that for another
 *  hero. */
bool Arena::order(Hero& hero, std::istream& words) {
    size_t rank;
    std::string name;
    if (!(words >> rank)) return false;
    Hero* mover = words >> name ? world.findHero(name) : &hero;
    // Gives a hero who has just reached the level a place before his rank is tested.
    welcomeNewcomers();
    if (!mover || mover->value(Value_Rank) == 0 || rank < 1 || rank > places_.size()) return false;
    // Taken before the exchange, which overwrites the mover's rank.
    const auto from = size_t(mover->value(Value_Rank)) - 1;
    if (Hero* other = world.findHero(places_[rank - 1])) place(*other, from);
    place(*mover, rank - 1);
    return true;
}

std::unique_ptr<Feature> make_arena(World& world) {
    return std::make_unique<Arena>(world);
}

} // namespace peers
