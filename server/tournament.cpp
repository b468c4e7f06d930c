/*
 * Takes a tournament from registration through the points rounds and knockouts to the prizes. The
 * schedule drives it: eventChanged() finishes the old phase and begins the new one, while tick()
 * plays the rounds that fall due within a phase. Entrants collect points in entrants_; seed()
 * turns the best into places_, and the knockouts record only bit masks of winners in results_,
 * from which entrantsOf() works out who is in a round. What belongs to a single hero, such as
 * backings, fights and what the client was last told, is in of_.
 */
#include "server/tournament.h"

#include "server/features/announcements.h"
#include "server/features/awards.h"
#include "server/features/entering.h"
#include "server/features/hours.h"
#include "server/features/tips.h"
#include "server/pairing.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

// By the time left in the phase, the first round is due at 1500 seconds, the next at 1200 and the
// last at 300.
constexpr int32_t kPointsRounds = 5, kPointsInterval = 5 * 60; // seconds
constexpr int32_t kMatchesBeforeEnd = 10 * 60;                 // of a knockout phase, in seconds
constexpr int kFightsToWin = 2;
// Both arrays are indexed by the knockout round, from 0 on, so they need an entry for each of the
// kKnockouts rounds.
constexpr const char* kRounds[] = {"十六强", "八强", "四强", "决赛"};
constexpr int32_t kBackingPrizes[] = {20'000, 50'000, 100'000, 200'000}; // in paper money

} // namespace

// State

void Tournament::Entrant::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "name", name);
    keep(node, load, "points", points);
    keep(node, load, "met", met);
}

void Tournament::Played::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "round", round);
    keep(node, load, "match", match);
    keep(node, load, "text", text);
    keep(node, load, "record", record);
}

void Tournament::News::SerializeXml(XmlNode& node, int load) {
    // These values go into the same node as the supporter's own, so the prefix keeps toldChampion
    // apart from champion.
    keep(node, load, "toldEntered", entered);
    keep(node, load, "toldChampion", champion);
    keep(node, load, "toldFights", fights);
}

std::string Tournament::Supporter::text() const {
    std::string all;
    for (size_t round = 0; round < kKnockouts; ++round) {
        if (round > 0) all += "\n\n";
        // A round without a backing shows its possible prize instead, in units of ten thousand:
        // 20'000 appears as 2万.
        all += lines[round].empty() ? std::string(kRounds[round]) + " 猜中可得纸钱" +
                                          std::to_string(kBackingPrizes[round] / 10000) + "万"
                                    : lines[round];
    }
    return all;
}

void Tournament::Supporter::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "champion", champion);
    keep(node, load, "spentBefore", spentBefore);
    keep(node, load, "toldGold", toldGold);
    keep(node, load, "backings", backings);
    told.SerializeXml(node, load);
    keepEach(node, load, "fight", fights);
    for (size_t i = 0; i < lines.size(); ++i)
        keep(node, load, ("line" + std::to_string(i)).c_str(), lines[i]);
}

void Tournament::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "step", step_);
    keep(node, load, "backing", backing_);
    keep(node, load, "pointsRounds", pointsRounds_);
    keepEach(node, load, "entrant", entrants_);
    keep(node, load, "results", results_);
    keepEach(node, load, "played", played_);
    // The places aren't saved. They can be worked out again because the entrants are saved in
    // their order and their points no longer change after the contest for points. The entrants
    // must be loaded before this.
    if (load && step_ >= kFirstKnockout) seed();
}

Tournament::Tournament(World& theWorld, const char* event, const char* title, const char* winner,
                       const char* fightsButton, const Messages& messages)
    : Feature(theWorld), event_(event), title_(title), winner_(winner), fightsButton_(fightsButton),
      messages_(messages) {
    subject(event, &Tournament::write);
}

void Tournament::write(const Hero& hero, XmlNode& root) {
    Supporter& supporter = of_[hero];
    // Lets entered() see whether the client's document already has the current step.
    supporter.toldStep = step_;
    int32_t supporting = flag();
    bool entered = takesPart(entrantOf(hero));
    std::string text = supporter.text();
    keep(root, 0, "STE", step_);
    keep(root, 0, "STA", supporting);
    keep(root, 0, "CG", supporter.toldGold);
    keep(root, 0, "E", entered);
    keep(root, 0, "C", supporter.champion);
    keep(root, 0, "A", text);
    keep(root, 0, "AU", supporter.backings);
    for (Played& fight : supporter.fights) {
        XmlNode& node = *root.AddNode("R");
        keep(node, 0, "g", fight.record);
        keep(node, 0, "d", fight.text);
    }
}

void Tournament::entered(Hero& hero) {
    if (of_[hero].toldStep != step_) world.get<Entering>().sendSubject(hero, event_);
}

// Phases

void Tournament::eventChanged(const std::string& event, int phase) {
    if (event != event_) return;
    // Phases count from 0 and steps from 1 here; a negative phase means that no tournament is
    // running.
    const auto step = phase < 0 ? uint32_t(kNoMatch) : uint32_t(phase + 1);
    // First plays all rounds that are missing from the last phase.
    while (step_ == kPoints && pointsRounds_ < kPointsRounds) playPoints();
    // step_ is still the old step, so this runs when the contest for points ends. Entrants without
    // a fighter go first, or they would take places from others; the rewards come last because
    // they need the places to know who is out.
    if (step_ == kPoints) {
        dropGone();
        seed();
        rewardWhoIsOut();
    }
    // Still set if tick() hasn't played the round of the ending phase. It must be played before
    // begin() changes step_, from which playRound() derives the round.
    if (backing_) playRound();
    // Clears the old data before begin() sends documents, so that clients get the new state.
    if (step == kEntering) start();
    if (step == kPoints) gather();
    begin(step);
    // Has to follow begin(), because entrantsOf() gives nothing for a round that step_ hasn't
    // reached.
    if (step == kFinished) rewardEntrants();
    tellNews();
}

void Tournament::begin(uint32_t step) {
    step_ = step;
    backing_ = UnitsAtStep(step) > 0;
    for (const auto& hero : world.heroes()) {
        // Heroes who are still loading are left out; entered() sends them the document later.
        if (!hero->inWorld()) continue;
        if (step == kEntering) {
            hero->send(messages_.started, NetPacket_Null()); // the client clears its data
            world.get<Entering>().sendSubject(*hero, event_);
        }
        hero->send(messages_.stepChanged, NetPacket_IntInt(int32_t(step), flag()));
    }
}

void Tournament::start() {
    entrants_.clear();
    places_.clear();
    played_.clear();
    results_ = {};
    pointsRounds_ = 0;
    for (const auto& hero : world.heroes()) {
        // What the client was told outlives the reset, since tellNews() compares it with the new
        // state. The ingots spent so far become the base from which goldOf() counts.
        const News told = of_[*hero].told;
        of_[*hero] = {};
        of_[*hero].told = told;
        of_[*hero].spentBefore = hero->ingotsSpent;
    }
}

void Tournament::tick() {
    if (step_ == kNoMatch) return;
    tellNews();
    for (const auto& hero : world.heroes()) {
        const int32_t gold = hero->inWorld() ? goldOf(*hero) : 0;
        // The exchange stores the new amount and returns the old one, so a message goes out only
        // after a change. An amount of 0 is neither stored nor sent.
        if (gold && std::exchange(of_[*hero].toldGold, gold) != gold)
            hero->send(messages_.gold, NetPacket_Int(gold));
    }
    const int32_t left = world.get<Hours>().moment(event_).secondsLeft;
    // Plays at most one round per tick. After a delay the following ticks catch up, and
    // eventChanged() plays what is still missing at the end of the phase.
    if (step_ == kPoints && left <= (kPointsRounds - pointsRounds_) * kPointsInterval &&
        pointsRounds_ < kPointsRounds)
        playPoints();
    // playRound() clears backing_, so a round is played once, as soon as ten minutes or less are
    // left. The message after it carries the changed flag, which ends the backing for clients.
    if (!backing_ || left > kMatchesBeforeEnd) return;
    playRound();
    for (const auto& hero : world.heroes())
        if (hero->inWorld())
            hero->send(messages_.stepChanged, NetPacket_IntInt(int32_t(step_), flag()));
}

// Entrants

bool Tournament::takesPart(const std::string& entrant) const {
    return std::ranges::find(entrants_, entrant, &Entrant::name) != entrants_.end();
}

bool Tournament::enlist(Hero& hero) {
    const std::string entrant = entrantOf(hero);
    if (step_ != kEntering || entrant.empty()) return false;
    // Several heroes may stand for the same entrant, such as members of a guild. The later ones
    // succeed too, but add no second entry.
    if (!takesPart(entrant)) entrants_.push_back({entrant});
    world.noteChange();
    tellNews();
    return true;
}

/** Another player may have registered the hero's guild, and it may have fought. */
void Tournament::tellNews() {
    for (const auto& hero : world.heroes()) {
        // A skipped hero's record stays as it was, so the news is still noticed once the hero is
        // in the world.
        if (!hero->inWorld()) continue;
        Supporter& supporter = of_[*hero];
        const News news{takesPart(entrantOf(*hero)), supporter.champion,
                        uint32_t(supporter.fights.size())};
        if (std::exchange(supporter.told, news) != news)
            world.get<Entering>().sendSubject(*hero, event_);
    }
}

void Tournament::listBattles(std::vector<_GUID>& numbers) {
    // A knockout fight can be listed more than once, because noteFight() also stores it with the
    // heroes of both entrants.
    for (const Played& played : played_) numbers.push_back(played.record);
    for (const auto& hero : world.heroes())
        for (const Played& fight : of_[*hero].fights) numbers.push_back(fight.record);
}

void Tournament::dropGone() {
    std::erase_if(entrants_, [this](const Entrant& entrant) { return !isThere(entrant.name); });
}

void Tournament::gather() {
    dropGone();
    // Those from others() join without a limit, while guests only fill the list up to kUnits.
    for (const std::string& name : others())
        if (!takesPart(name)) entrants_.push_back({name});
    for (const std::string& name : guests())
        if (entrants_.size() < kUnits) entrants_.push_back({name});
}

int32_t Tournament::pointsOf(const std::string& entrant) const {
    const auto found = std::ranges::find(entrants_, entrant, &Entrant::name);
    return found == entrants_.end() ? 0 : found->points;
}

Tournament::Result Tournament::play(const std::string& name, const std::string& first,
                                    const std::string& second, int fight, bool remembered) {
    // The fight gets the text without a result, as that isn't known yet; the returned text has the
    // winner added, as in "积分赛第1场 甲 对 乙，甲胜".
    const std::string text =
        name + " " + fighterOf(first, fight) + " 对 " + fighterOf(second, fight);
    const Fought fought = fightBetween(first, second, fight, text, remembered);
    return {fought, decided(text, fought.won ? first : second)};
}

/** Those of like strength meet, where each point counts as a tenth more, or else those with equal
 *  points, but nobody meets the same one twice. An odd one is left at the end, if possible one
 *  without a player, who has come to fight. */
std::vector<size_t> Tournament::pairUp() {
    // Strength 100 with 3 points counts 1300 and comes before strength 120 without points, which
    // counts 1200. If all strengths are 0, the points decide. This reorders entrants_ itself, so
    // the returned indices hold only until the list changes again.
    std::ranges::stable_sort(entrants_, std::greater(), [this](const Entrant& entrant) {
        return std::pair(int64_t(strengthOf(entrant.name)) * (10 + entrant.points), entrant.points);
    });
    // Searches from the end, and so finds the weakest entrant without a player.
    const auto idle = std::find_if(entrants_.rbegin(), entrants_.rend(),
                                   [this](const auto& one) { return playersOf(one.name).empty(); });
    // The base of a reverse iterator is one past its element, hence the prev. The rotation moves
    // that one to the end and keeps the order of the rest: A B C D E with C idle becomes A B D E
    // C.
    if (entrants_.size() % 2 && idle != entrants_.rend())
        std::rotate(std::prev(idle.base()), idle.base(), entrants_.end());
    return pairWithNearest(entrants_.size(), [this](size_t one, size_t other) {
        const std::vector<XString>& met = entrants_[one].met;
        return std::ranges::find(met, XString(entrants_[other].name)) != met.end();
    });
}

/** An entrant without an opponent gets a point. */
void Tournament::playPoints() {
    ++pointsRounds_;
    const std::vector<size_t> pairs = pairUp();
    if (pairs.size() % 2) ++entrants_[pairs.back()].points;
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        // These references point into entrants_, which must not grow or be sorted during the loop.
        Entrant &first = entrants_[pairs[i]], &second = entrants_[pairs[i + 1]];
        first.met.push_back(XString(second.name));
        second.met.push_back(XString(first.name));
        // Fights without any player on either side only count for points; they aren't remembered
        // or noted for anyone.
        const bool watched = !playersOf(first.name).empty() || !playersOf(second.name).empty();
        const auto [fought, text] = play("积分赛第" + std::to_string(pointsRounds_) + "场",
                                         first.name, second.name, pointsRounds_ - 1, watched);
        ++(fought.won ? first : second).points;
        if (!watched) continue;
        for (const Entrant* entrant : {&first, &second})
            noteFight(entrant->name, text, fought.record);
    }
    world.noteChange();
}

void Tournament::noteFight(const std::string& entrant, const std::string& text,
                           const _GUID& record) {
    // Round and match stay 0 because a hero's own list is shown with just the text and the record.
    for (const Hero* hero : playersOf(entrant)) of_[*hero].fights.push_back({0, 0, text, record});
}

/** Arranges the entrants so that the best ones meet as late as possible. */
void Tournament::seed() {
    // Neighbours meet, so rank 0 plays rank 15 and rank 7 plays rank 8. Ranks 0 and 1 are in
    // different halves and can't meet before the final.
    constexpr size_t kOrder[kUnits] = {0, 15, 7, 8, 3, 12, 4, 11, 1, 14, 6, 9, 2, 13, 5, 10};
    std::vector<Entrant> ranked = entrants_;
    // Sorts a copy, so entrants_ keeps its order. Entrants with equal points stay in the order of
    // that list, which therefore decides who gets the last places.
    std::ranges::stable_sort(ranked, std::greater(), &Entrant::points);
    // With fewer than kUnits entrants, nameless ones fill the places; playMatch() lets their
    // opponents go on without a fight.
    ranked.resize(kUnits);
    places_.clear();
    for (const size_t rank : kOrder) places_.push_back(ranked[rank].name);
}

std::string Tournament::endOfEvent() const {
    constexpr int32_t kHour = 60;
    const EventHours* event = world.get<Hours>().find(event_);
    if (!event) return {};
    // Counted in minutes from midnight: 1070 gives 17:50. An end after midnight wraps around, so
    // 1450 gives 0:10.
    int32_t minute = event->Begins.front();
    for (const EventHours::Phase& phase : event->Phases) minute += phase.Minutes;
    XString text;
    text.Format("%d:%02d", minute / kHour % 24, minute % kHour);
    return text.c_str();
}

void Tournament::rewardWhoIsOut() {
    constexpr int32_t kMoney = 20'000, kMoneyOfPoint = 10'000;
    for (const Entrant& entrant : entrants_) {
        if (std::ranges::find(places_, entrant.name) != places_.end()) continue;
        const std::string text = "当天" + endOfEvent() + "前，每一场都能在“" + fightsButton_ +
                                 "”里重看。" + winner_ + "积" + std::to_string(entrant.points) +
                                 "分，没有进十六强";
        // An entrant with 3 points brings each of its players 50'000.
        for (Hero* hero : playersOf(entrant.name))
            prize(*hero, text, Award().add(Money_Paper, kMoney + entrant.points * kMoneyOfPoint));
    }
}

// Knockouts

std::vector<std::string> Tournament::entrantsOf(size_t round) const {
    if (places_.empty() || step_ < kFirstKnockout + round) return {};
    std::vector<std::string> entrants = places_;
    // Starts from the first round each time and applies the winners of the earlier ones, so
    // results_ must be complete for all rounds before this one.
    for (size_t i = 0; i < round; ++i) entrants = Advance(entrants, results_[i]);
    return entrants;
}

void Tournament::playRound() {
    // Cleared first, so that neither tick() nor eventChanged() plays the round again.
    backing_ = false;
    const size_t round = step_ - kFirstKnockout;
    const std::vector<std::string> entrants = entrantsOf(round);
    uint32_t winners = 0;
    for (size_t i = 0; i + 1 < entrants.size(); i += 2) {
        const bool won = playMatch(round, i / 2, entrants[i], entrants[i + 1]);
        // A winner's bit is its index in the round, not the number of its match: if entrants 0 and
        // 3 win the first two matches, the mask is 9.
        winners |= 1u << (won ? i : i + 1);
    }
    results_[round] = winners;
    world.noteChange();
    rewardSupporters(round, winners);
}

bool Tournament::playMatch(size_t round, size_t number, const std::string& first,
                           const std::string& second) {
    // An empty place loses without a fight. If both are empty, the second one goes on, and the
    // next round has an empty place there.
    if (first.empty() || second.empty()) return !first.empty();
    int won = 0, lost = 0;
    while (won < kFightsToWin && lost < kFightsToWin) {
        // won + lost is the fight's number from 0 on, so a third fight happens only at one all.
        const auto [fought, text] =
            play(std::string(kRounds[round]) + "第" + std::to_string(won + lost + 1) + "局", first,
                 second, won + lost, true);
        ++(fought.won ? won : lost);
        // played_ serves the view of a match, while noteFight() fills the personal lists of the
        // players.
        played_.push_back({int32_t(round), int32_t(number), text, fought.record});
        for (const std::string& entrant : {first, second}) noteFight(entrant, text, fought.record);
    }
    return won > lost;
}

std::string Tournament::entrantAt(size_t place) const {
    return step_ >= kFirstKnockout && place < places_.size() ? places_[place] : std::string();
}

// Backing

bool Tournament::hasBacked(const Hero& hero, const std::string& entrant) {
    const Supporter& supporter = of_[hero];
    for (size_t round = 0; round < kKnockouts; ++round) {
        const auto backed = size_t(supporter.backings[round]);
        const std::vector<std::string> entrants = entrantsOf(round);
        // Backings count from 1, with 0 for none. The comparison with the size also covers rounds
        // that haven't begun, whose list is empty.
        if (backed && backed <= entrants.size() && entrants[backed - 1] == entrant) return true;
    }
    return false;
}

int32_t Tournament::goldOf(const Hero& hero) {
    // Ingots spent since start(): 1700 now and 500 then give 1200.
    return int32_t(std::clamp<int64_t>(hero.ingotsSpent - of_[hero].spentBefore, 0, INT32_MAX));
}

void Tournament::back(Hero& hero, NetPacket_Int& unit) {
    Supporter& supporter = of_[hero];
    const Backer backer{hero.level(), goldOf(hero), supporter.backings};
    // Comes before any use of the index, which isn't compared with the size of the list below. A
    // negative one becomes a large unsigned number here.
    if (!CanBack(step_, flag(), backer, unsigned(unit.value))) return hero.refuse("现在不能支持");
    const size_t round = step_ - kFirstKnockout;
    const std::vector<std::string> entrants = entrantsOf(round);
    const std::string& name = entrants[size_t(unit.value)];
    if (name.empty()) return hero.refuse("这里没有人");
    // Flipping the lowest bit gives the opponent: 4 and 5 meet, as do 6 and 7.
    for (const std::string& fighter : {name, entrants[size_t(unit.value) ^ 1]})
        if (fighter.empty() || !isThere(fighter)) return hero.refuse("这一场打不起来，不能支持");
    supporter.backings[round] = unit.value + 1;
    supporter.lines[round] = std::string(kRounds[round]) + " 支持" + titleOf(name);
    world.noteChange();
    hero.tell("你支持了" + titleOf(name));
    tellBackings(hero);
}

void Tournament::tellBackings(Hero& hero) {
    const Supporter& supporter = of_[hero];
    uint32_t backings = 0;
    // Packs one byte per round, the first round lowest: backings of 5 and 2 in the first two
    // rounds give 5 + 2 * 256 = 517.
    for (size_t i = 0; i < kKnockouts; ++i) backings |= uint32_t(supporter.backings[i]) << 8 * i;
    hero.send(messages_.backed, NetPacket_IntString(int32_t(backings), supporter.text().c_str()));
}

void Tournament::rewardSupporters(size_t round, uint32_t winners) {
    for (const auto& hero : world.heroes()) {
        Supporter& supporter = of_[*hero];
        const int32_t backed = supporter.backings[round];
        if (backed == 0) continue;
        // The shift undoes the count from 1: with a mask of 9, backing 4 tests bit 3 and is right,
        // while backing 2 tests bit 1 and is wrong.
        const bool right = winners >> (backed - 1) & 1;
        if (right) {
            const Award award = Award().add(Money_Paper, kBackingPrizes[round]);
            // Uses the line before the award is added to it, because prize() appends the award
            // itself.
            prize(*hero, supporter.lines[round] + "，猜中了", award);
            supporter.lines[round] += "，猜中了，得到" + award.describe();
        } else {
            supporter.lines[round] += "，没有猜中";
        }
        tellBackings(*hero);
    }
}

// Prizes

void Tournament::rewardEntrants() {
    // Goes one past the last round, where only the champion is left. Entrants are rewarded in the
    // last round they reached, so nobody gets two prizes.
    for (size_t round = 0; round <= kKnockouts; ++round) {
        const std::vector<std::string> here = entrantsOf(round);
        const std::vector<std::string> next =
            round < kKnockouts ? Advance(here, results_[round]) : std::vector<std::string>();
        for (const std::string& name : here) {
            if (name.empty() || std::ranges::find(next, name) != next.end()) continue;
            const bool isChampion = round == kKnockouts;
            if (isChampion)
                world.get<Announcements>().tellAll(titleOf(name) + "夺得了" + title_ + "冠军！");
            // kRounds has no entry for the champion's round; the condition keeps it from being
            // read there.
            const std::string text =
                winner_ + (isChampion ? "夺得了冠军" : std::string("进入了") + kRounds[round]);
            for (Hero* hero : playersOf(name)) {
                // Stays until start() resets the supporters, so isChampion() holds until the next
                // registration.
                of_[*hero].champion = isChampion;
                prize(*hero, text, Award().add(Money_Ingots, kPrizes[round]));
            }
        }
    }
}

void Tournament::prize(Hero& hero, const std::string& text, const Award& award) {
    world.get<Awards>().grant(hero, award);
    world.get<Tips>().report(hero, title_, text + "，得到" + award.describe() + "。");
}

} // namespace peers
