#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/rules/event_rules.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/fights.h"
#include "server/features/home.h"
#include "server/features/powers.h"
#include "server/features/tips.h"
#include "server/fight_hour.h"

#include <algorithm>
#include <cstdlib>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kGround[] = "battle-valley.scene";
constexpr int32_t kRoundSeconds = 120;          // each brings new opponents and a fight
constexpr int32_t kOthersInterval = 4;          // seconds until two heroes without a player fight
constexpr int32_t kStolen = 5, kAllSouls = 100; // per cent of a full soul
constexpr int32_t kNotedStreak = 3;             // from this streak on it is announced

/** For half an hour heroes rob each other of souls. The winner of a fight takes a part of the
 *  loser's soul, and a longer streak of victories brings more. At the end all get an award for
 *  their souls. */
class RobSoul : public FightHour {
public:
    explicit RobSoul(World& theWorld)
        : FightHour(theWorld, "RobSoul", Hollowmere::Feature::SoulRobbing, Request::RobbingState) {
        answer(Request::RobbingTargets, &RobSoul::enter);
        answer(Request::RobSouls, &RobSoul::rob);
        answer(Request::InspireRobber, &RobSoul::inspire);
        answer(Request::BuyRobbery, &RobSoul::buyFight);
        answer(Request::RefreshTarget, &RobSoul::refresh);
        answer(Request::RobberiesLeft, &RobSoul::tellChances);
        order("robbers", &RobSoul::setRobbers);
    }

private:
    struct Robber {
        bool came = false;   // its player has entered the event
        bool fought = false; // its player has started a fight
        int32_t souls = kAllSouls / 2;
        int32_t streak = 0;
        int32_t inspires = 0;
        int32_t fights = 0, bought = 0; // in this round
        std::vector<uint32_t> targets;  // units of the targets
        // Not saved: the power of its equals, as measured when its own power was this.
        int64_t equals = 0;
        int32_t measuredAt = -1;

        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "came", came);
            keep(node, load, "fought", fought);
            keep(node, load, "souls", souls);
            keep(node, load, "streak", streak);
            keep(node, load, "inspires", inspires);
            keep(node, load, "fights", fights);
            keep(node, load, "bought", bought);
            keep(node, load, "targets", targets);
        }
    };

    void SerializeXml(XmlNode& node, int load) override {
        FightHour::SerializeXml(node, load);
        keep(node, load, "round", round_);
        keep(node, load, "roundEnds", roundEnds_);
        keep(node, load, "best", best_);
        keep(node, load, "bestStreak", bestStreak_);
    }

    // Event

    bool concerns(const Hero& hero) const override { return admits(hero); }
    void prepare() override {
        for (const auto& hero : world.heroes()) of_[*hero] = {};
        round_ = bestStreak_ = 0;
        best_.clear();
    }
    void open() override { nextRound(); }
    void close() override {
        rewardSouls();
        become(kOver);
    }

    void nextRound() {
        ++round_;
        roundEnds_ = uint64_t(world.now() + kRoundSeconds);
        for (const auto& hero : world.heroes()) {
            if (!of_[*hero].came) continue;
            beginRound(*hero);
            tellInfo(*hero); // the price of another fight is reset
        }
    }

    void beginRound(Hero& hero) {
        Robber& robber = of_[hero];
        robber.fights = 1 + (robber.bought > 0 ? robber.fights : 0); // a paid fight isn't lost
        robber.bought = 0;
        robber.targets.clear();
        const int64_t equal = powerOfEquals(hero);
        for (const auto& [name, power] : RobSoulRules::kOpponents)
            if (const Hero* target = drawTarget(hero, equal * power / 100))
                robber.targets.push_back(target->unitId);
        // Where many are equally strong, the one drawn as the weaker one may not be it.
        std::ranges::sort(robber.targets, {}, [this](uint32_t unit) {
            return world.get<Powers>().of(*world.findHero(unit));
        });
        tellRound(hero);
    }

    void tick() override {
        if (!isRunning()) return;
        if (world.now() >= int64_t(roundEnds_)) nextRound();
        if (othersTurn(kOthersInterval)) letOthersFight();
    }

    // Opponents

    /** Heroes without a player come at any level, so that beginners find weaker ones, too. */
    bool takesPart(const Hero& hero) {
        return of_[hero].came || !world.get<Home>().isLivedIn(hero);
    }

    struct Rival {
        int64_t power;
        const Hero* hero;
    };

    /** The others who take part, the weakest first. */
    std::vector<Rival> rivalsOf(const Hero& hero) {
        std::vector<Rival> rivals;
        for (const auto& other : world.heroes())
            if (other.get() != &hero && takesPart(*other))
                rivals.push_back({world.get<Powers>().of(*other), other.get()});
        std::ranges::stable_sort(rivals, {}, &Rival::power);
        return rivals;
    }

    /** Measured again only after the hero's power has changed, because it takes many fights. */
    int64_t powerOfEquals(const Hero& hero) {
        Robber& robber = of_[hero];
        const int32_t power = world.get<Powers>().of(hero);
        if (std::exchange(robber.measuredAt, power) != power) robber.equals = measureEquals(hero);
        return robber.equals;
    }

    /** The power up to which the hero beats others. The hero's own may promise more, if it is
     *  strong and its companions are weak. Inspiration is not counted, because it was paid for. */
    int64_t measureEquals(const Hero& hero) {
        const std::vector<Rival> rivals = rivalsOf(hero);
        if (rivals.empty()) return 0;
        const auto beats = [&](const Rival& rival) {
            constexpr int kFights = 3;
            Fights& fights = world.get<Fights>();
            int won = 0;
            for (int i = 0; i < kFights; ++i)
                won +=
                    fight(kGround, fights.teamOf(hero), fights.teamOf(*rival.hero), chance()()).won;
            return 2 * won > kFights;
        };
        const auto stronger = std::ranges::partition_point(rivals, beats);
        return stronger == rivals.end() ? rivals.back().power : stronger->power;
    }

    /** A random hero with about that power who is not among the hero's targets yet. */
    const Hero* drawTarget(const Hero& hero, int64_t wanted) {
        constexpr size_t kAlike = 4;
        std::vector<Rival> rivals = rivalsOf(hero);
        std::erase_if(rivals, [&known = of_[hero].targets](const Rival& rival) {
            return std::ranges::find(known, rival.hero->unitId) != known.end();
        });
        std::ranges::stable_sort(
            rivals, {}, [wanted](const Rival& rival) { return std::abs(rival.power - wanted); });
        rivals.resize(std::min(rivals.size(), kAlike));
        return rivals.empty() ? nullptr : anyOf(rivals).hero;
    }

    RobSoulFlushListUnitInfo describe(uint32_t unit) {
        RobSoulFlushListUnitInfo row;
        const Hero* target = world.findHero(unit);
        if (!target) return row;
        row.name = target->name.c_str();
        row.level = target->level();
        row.face = target->look();
        row.streak = of_[*target].streak;
        row.progress = of_[*target].souls;
        return row;
    }

    // Messages to players

    int32_t secondsOfRound() const {
        return int32_t(std::max<int64_t>(int64_t(roundEnds_) - world.now(), 0));
    }

    void tellRound(Hero& hero) {
        NetPacket_RobSoulFlushList list;
        list.secondsLeft = secondsOfRound();
        list.round = round_;
        for (const uint32_t unit : of_[hero].targets) list.targets.push_back(describe(unit));
        hero.send(PacketId::RobbingTargets, list);
        tellFights(hero);
    }
    void tellFights(Hero& hero) {
        hero.send(PacketId::RobberiesLeft, NetPacket_Int(of_[hero].fights));
    }
    void tellChances(Hero& hero, NetPacket_Null&) { tellFights(hero); }

    void tellInfo(Hero& hero) {
        const Robber& robber = of_[hero];
        NetPacket_RobSoulFlushInfo info;
        info.soul = robber.streak;
        info.inspires = robber.inspires;
        info.time =
            isRunning() ? RobSoulRules::kBegun : std::min(secondsLeft(), RobSoulRules::kBegun - 1);
        info.chancesBought = robber.bought;
        info.progress = robber.souls;
        hero.send(PacketId::RobSoulFlushInfo, info);
    }

    void tellRobbers(PacketId id, const NetPacket& packet) {
        for (const auto& hero : world.heroes())
            if (hero->inWorld() && of_[*hero].came) hero->send(id, packet);
    }

    /** Called when the player opens the event's dialog. */
    void enter(Hero& hero, NetPacket_Null&) {
        if (!isOn() || !admits(hero)) return;
        const bool isNew = !std::exchange(of_[hero].came, true);
        tellInfo(hero);
        if (bestStreak_ > 0)
            hero.send(PacketId::RobSoulTopOne, NetPacket_IntString(bestStreak_, best_.c_str()));
        if (!isRunning()) return;
        if (isNew)
            beginRound(hero);
        else
            tellRound(hero);
    }

    // Fights

    Battle fightBetween(const Hero& robber, const Hero& target) {
        const auto teamOf = [this](const Hero& hero) {
            Team team = world.get<Fights>().teamOf(hero);
            encourage(team, of_[hero].inspires * RobSoulRules::kBonus * 10);
            return team;
        };
        return fight(kGround, teamOf(robber), teamOf(target), chance()());
    }

    void rob(Hero& hero, NetPacket_Int& index) {
        Robber& robber = of_[hero];
        if (!isRunning()) return hero.refuse("活动已结束");
        if (robber.fights <= 0) return tellFights(hero); // a double tap
        if (index.value < 0 || size_t(index.value) >= robber.targets.size()) return;
        Hero* target = world.findHero(robber.targets[size_t(index.value)]);
        if (!target) return;
        --robber.fights;
        robber.fought = true;
        const Battle battle = fightBetween(hero, *target);
        const int32_t broken = battle.won ? of_[*target].streak : robber.streak;
        moveSouls(battle.won ? hero : *target, battle.won ? *target : hero);

        NetPacket_RobSoulAward told;
        told.streak = robber.streak;
        told.value = robber.souls;
        told.opponent = target->name.c_str();
        world.get<Fights>().show(hero, told, battle);
        settle(hero, *target, battle.won, broken);
        tellFights(hero);
        world.get<Activities>().count(hero, Activity::RobSoul);
    }

    void moveSouls(const Hero& winner, const Hero& loser) {
        Robber &gains = of_[winner], &loses = of_[loser];
        const int32_t stolen = std::min({kStolen, loses.souls, kAllSouls - gains.souls});
        gains.souls += stolen;
        loses.souls -= stolen;
        ++gains.streak;
        loses.streak = 0;
        world.noteChange();
    }

    /** Gives the awards and sends the news of a fight; `broken` is the loser's former streak. */
    void settle(Hero& robber, Hero& target, bool won, int32_t broken) {
        Hero& winner = won ? robber : target;
        const Hero& loser = won ? target : robber;
        if (won && of_[target].came)
            target.send(PacketId::RobSoulFightFail,
                        NetPacket_IntString(of_[target].streak, robber.name.c_str()));
        if (of_[target].came) tellInfo(target); // includes the stolen part
        const int32_t streak = of_[winner].streak;
        reward(winner, streak, false);
        if (broken >= kNotedStreak) reward(winner, broken, true);
        const char* beaten = broken >= kNotedStreak ? loser.name.c_str() : "";
        if (*beaten || streak >= kNotedStreak)
            tellRobbers(
                PacketId::RobSoulOtherFightInfo,
                NetPacket_IntStringString(*beaten ? broken : streak, beaten, winner.name.c_str()));
        tellWatchers(robber);
        tellWatchers(target);
        crown();
    }

    /** The king is the hero with the longest present streak. */
    void crown() {
        const auto& king = **std::ranges::max_element(world.heroes(), {}, [this](const auto& hero) {
            return std::pair(of_[*hero].streak, hero->name == best_);
        });
        const int32_t streak = of_[king].streak;
        if (king.name == best_ && streak == bestStreak_) return;
        bestStreak_ = streak;
        best_ = king.name;
        tellRobbers(PacketId::RobSoulTopOne, NetPacket_IntString(streak, best_.c_str()));
    }

    void reward(Hero& hero, int32_t streak, bool endedAnother) {
        if (!of_[hero].came) return;
        const RobSoulRules::Prize prize = RobSoulRules::PrizeFor(streak);
        NetPacket_RobSoulCircleAward told;
        told.paperMoney = prize.money;
        told.secondReward = prize.prestige;
        told.lifeSouls = prize.lifeSouls;
        told.streak = streak;
        told.endedAnother = endedAnother;
        world.get<Awards>().grant(hero, Award()
                                            .add(Money_Paper, told.paperMoney)
                                            .add(Value_Prestige, told.secondReward)
                                            .add(HomeValue_LifeSoul, told.lifeSouls));
        hero.send(PacketId::RobSoulAward, told);
    }

    void letOthersFight() {
        std::vector<Hero*> others;
        for (const auto& hero : world.heroes())
            if (takesPart(*hero) && !of_[*hero].came) others.push_back(hero.get());
        if (others.empty()) return;
        Hero& robber = *others[turn_++ % others.size()];
        const Hero* drawn = drawTarget(robber, world.get<Powers>().of(robber));
        Hero* target = drawn ? world.findHero(drawn->unitId) : nullptr;
        if (!target) return;
        const bool won = fightBetween(robber, *target).won;
        const int32_t broken = of_[won ? *target : robber].streak;
        moveSouls(won ? robber : *target, won ? *target : robber);
        settle(robber, *target, won, broken);
    }

    // Purchases

    void inspire(Hero& hero, NetPacket_Int&) {
        int32_t& inspires = of_[hero].inspires;
        const bool done = isOn() && of_[hero].came && inspires < RobSoulRules::kMostInspires &&
                          hero.changeMoney(Money_Ingots, -RobSoulRules::kInspirePrice);
        if (done) ++inspires;
        hero.send(PacketId::InspireRobber, NetPacket_Int(done ? inspires : 0));
    }

    void buyFight(Hero& hero, NetPacket_Null&) {
        Robber& robber = of_[hero];
        if (!isRunning()) return hero.refuse("活动已结束");
        if (!robber.came || robber.fights > 0) return tellFights(hero); // a new round has begun
        if (!hero.pay(Money_Ingots, RobSoulRules::FightPrice(robber.bought))) return;
        ++robber.fights;
        ++robber.bought;
        hero.send(PacketId::BuyRobbery, NetPacket_IntInt(robber.fights, robber.bought));
    }

    void refresh(Hero& hero, NetPacket_Int& index) {
        auto& targets = of_[hero].targets;
        if (!isRunning()) return hero.refuse("活动已结束");
        if (index.value < 0 || size_t(index.value) >= targets.size()) return;
        const int32_t part = RobSoulRules::kOpponents[size_t(index.value)].power;
        const Hero* other = drawTarget(hero, powerOfEquals(hero) * part / 100);
        if (!other) return hero.refuse("没有别的对手了");
        if (!hero.pay(Money_Ingots, RobSoulRules::kRefreshPrice)) return;
        targets[size_t(index.value)] = other->unitId;
        tellTarget(hero, index.value);
    }

    void tellTarget(Hero& hero, int32_t index) {
        NetPacket_RobSoulFlushChallenge packet;
        packet.index = index;
        packet.target = describe(of_[hero].targets[size_t(index)]);
        hero.send(PacketId::FlushChallenge, packet);
    }

    /** Shows a hero's new streak and souls to those who may choose him. */
    void tellWatchers(const Hero& target) {
        for (const auto& hero : world.heroes()) {
            if (!hero->inWorld() || !of_[*hero].came) continue;
            const auto& targets = of_[*hero].targets;
            const auto found = std::ranges::find(targets, target.unitId);
            if (found != targets.end()) tellTarget(*hero, int32_t(found - targets.begin()));
        }
    }

    // End

    void rewardSouls() {
        constexpr int32_t kMoney = 500, kSouls = 5; // for each per cent, and for ten
        for (const auto& hero : world.heroes()) {
            const int32_t souls = of_[*hero].souls;
            if (!of_[*hero].fought || souls == 0) continue;
            const Award prize = Award()
                                    .add(Money_Paper, souls * kMoney)
                                    .add(HomeValue_LifeSoul, souls / 10 * kSouls);
            world.get<Awards>().grant(*hero, prize);
            const std::string text =
                "守住" + std::to_string(souls) + "%魂能，得" + prize.describe();
            hero->send(PacketId::RobSoulNotice, NetPacket_String(text.c_str()));
            world.get<Tips>().report(*hero, "争夺魂能", text);
        }
    }

    /** "robbers 0": the heroes without a player stop fighting. */
    bool setRobbers(Hero&, std::istream& words) { return bool(words >> othersFight); }

    int32_t round_ = 0;
    uint64_t roundEnds_ = 0;
    std::string best_; // the hero with the longest present streak
    int32_t bestStreak_ = 0;
    size_t turn_ = 0; // index of the next hero without a player
    OfEachHero<Robber> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_soul_robbing(World& world) {
    return std::make_unique<RobSoul>(world);
}

} // namespace peers
