#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/rules/event_rules.h"
#include "server/chance.h"
#include "server/drops.h"
#include "server/features/activities.h"
#include "server/features/announcements.h"
#include "server/features/awards.h"
#include "server/features/fights.h"
#include "server/features/home.h"
#include "server/features/powers.h"
#include "server/features/tips.h"
#include "server/features/walking.h"
#include "server/fight_hour.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kScene[] = "baiguiyexing.scene";
constexpr char kGround[] = "battle-baiguiyexing.scene";
constexpr int32_t kWait = 30;          // seconds of waiting after a fight
constexpr int32_t kOthersInterval = 3; // seconds until the next hero without a player attacks
constexpr size_t kWaves = 3, kShownRows = 10;

struct Place {
    int32_t x, y;
};
constexpr Place kBoss{690, 262}; // the ground before him
constexpr int32_t kReach = 170;  // his blade's
/** Where heroes without a player wait for their turn, on both sides of the boss. */
constexpr Place kCrowdPlaces[] = {{940, 300}, {340, 430}, {1050, 318}, {60, 440}, {1160, 300}};

/** Bosses that all heroes fight together, one after the other. Each boss has one life for all
 *  fights. If all bosses were beaten, they are stronger on the next day. */
class WorldBoss : public FightHour, public FightingPlace {
public:
    explicit WorldBoss(World& theWorld)
        : FightHour(theWorld, "GlobalBoss", Hollowmere::Feature::WorldBoss, Request::BossState) {
        answer(Request::EnterBossMap, &WorldBoss::enter);
        answer(Request::BossInfo, &WorldBoss::tellInfo);
        answer(Request::BossInspire, &WorldBoss::inspire);
        answer(Request::BossRevive, &WorldBoss::revive);
        answer(Request::LeaveBossMap, &WorldBoss::leave);
        order("bosslife", &WorldBoss::setLife);
    }

private:
    /** The achievements of a hero today. */
    struct Deeds {
        uint64_t damage = 0;
        uint64_t fightsAgain = 0; // time of the next fight
        int32_t inspires = 0;
        uint64_t watches = 0; // end of its last fight
        bool came = false;    // its player has entered the event
        std::string home;     // the map from which it came
        int32_t x = 0, y = 0;
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "damage", damage);
            keep(node, load, "fightsAgain", fightsAgain);
            keep(node, load, "inspires", inspires);
            keep(node, load, "came", came);
            keep(node, load, "home", home);
            keep(node, load, "x", x);
            keep(node, load, "y", y);
        }
    };

    void SerializeXml(XmlNode& node, int load) override {
        FightHour::SerializeXml(node, load);
        keep(node, load, "wave", wave_);
        keep(node, load, "life", life_);
        keep(node, load, "strength", strength_);
        keep(node, load, "ending", ending_);
    }

    // Event

    void prepare() override {
        for (const auto& hero : world.heroes()) {
            Deeds& deeds = of_[*hero];
            deeds.damage = deeds.fightsAgain = 0;
            deeds.inspires = 0;
            deeds.came = false;
        }
        wave_ = ending_ = 0;
        othersFight = true;
    }
    void open() override { nextWave(); }
    void close() override { end(kOver); }

    void nextWave() {
        ++wave_;
        life_ = mostLife();
        changed_ = true;
        for (Hero* hero : fighters())
            hero->send(PacketId::GlobalBossCircle, NetPacket_IntInt(wave_, secondsLeft()));
    }

    /** Ends the event after the last running replay, so that players see the end of their fight. */
    void end(State state) {
        if (!ending_) ending_ = state;
        const auto now = uint64_t(world.now());
        if (std::ranges::none_of(fighters(), [&](Hero* hero) { return of_[*hero].watches > now; }))
            finish(State(std::exchange(ending_, 0)));
    }

    void finish(State state) {
        constexpr int32_t kStronger = 120, kWeaker = 90, kLeast = 50, kMost = 1000; // per cent
        const int32_t change = state == kAllKilled ? kStronger : kWeaker;
        strength_ = std::clamp(strength_ * change / 100, kLeast, kMost);
        tellRanks(fighters());
        rewardRanks();
        become(state);
        runner_.reset();
        for (Hero* hero : std::exchange(crowd_, {})) world.get<Walking>().vanish(*hero);
        for (const auto& hero : world.heroes())
            if (hero->scene == kScene) goHome(*hero);
    }

    // The boss

    static const GlobalBossAttribute* table() {
        const auto& records = theAtt.List<GlobalBossAttribute>().Records();
        return records.empty() ? nullptr : records.front().get();
    }
    const ActivityBattleAttribute& stage() const {
        return table()->Stages[size_t(std::clamp<int32_t>(wave_, 1, kWaves) - 1)];
    }
    /** The boss fights alone. He grows with the power of his opponent: nobody kills him alone. */
    Team boss(int32_t power = 0) const {
        constexpr int32_t kPower = 6; // for a thousandth more
        Team team = monsters(stage().Formation);
        team.fighters.resize(std::min<size_t>(team.fighters.size(), 1));
        for (Fighter& fighter : team.fighters) {
            fighter.statistics.Add(BattleData_MaxLife, {0, (strength_ - 100) * 10});
            for (const auto kind : {BattleData_PhysicDamage, BattleData_MagicDamage,
                                    BattleData_PhysicDefence, BattleData_MagicDefence})
                fighter.statistics.Add(kind, {0, power / kPower});
            fighter.life = life_;
        }
        return team;
    }
    int32_t mostLife() const {
        const Team team = boss();
        return team.fighters.empty() ? 0
                                     : team.fighters[0].statistics.Get(BattleData_MaxLife).total();
    }

    /** Returns the damage and the battle. */
    std::pair<int32_t, Battle> attack(const Hero& hero) {
        Team team = world.get<Fights>().teamOf(hero);
        encourage(team, of_[hero].inspires * WorldBossRules::kBonus * 10);
        Battle battle = fight(kGround, team, boss(world.get<Powers>().of(hero)), chance()());
        // Healing during the fight does not count, because other heroes fight at the same time.
        const int32_t left =
            battle.livesLeft.empty() ? life_ : std::min(battle.livesLeft[0], life_);
        const int32_t damage = life_ - left;
        of_[hero].damage += uint64_t(damage);
        life_ -= damage;
        changed_ = true;
        world.noteChange();
        return {damage, std::move(battle)};
    }

    void nextIfKilled() {
        if (life_ > 0) return;
        if (wave_ < int32_t(kWaves))
            nextWave();
        else
            end(kAllKilled);
    }

    bool fightAt(Hero& hero, const std::string& scene) override {
        if (scene != kScene) return false;
        Deeds& deeds = of_[hero];
        const char* reason = !isOn() || ending_ ? "百鬼夜行已经结束了"
                             : !isRunning()     ? "恶鬼还没有出来"
                             : mustWait(hero)   ? "还没有缓过气来"
                                                : nullptr;
        if (reason) {
            hero.send(PacketId::StopLoadingLayer, NetPacket_Null());
            hero.refuse(reason);
            return true;
        }
        const ActivityBattleAttribute fought = stage();
        const auto [damage, battle] = attack(hero);
        const bool killed = life_ == 0;
        deeds.watches = uint64_t(world.now() + battle.seconds);
        deeds.fightsAgain = killed ? 0 : uint64_t(world.now() + kWait);

        Award prize = prizeFor(fought, damage, killed);
        NetPacket_GlobalBoss_Award told;
        told.damage = damage;
        told.money = prize.amounts[Money_Paper];
        told.secondReward = prize.amounts[Value_Prestige];
        told.reviveSeconds = killed ? 0 : kWait;
        told.kill = killed ? int32_t(prize.items.size()) : -1;
        for (const auto& [item, count] : prize.items) told.items.push_back({item, uint32_t(count)});
        if (!killed) putAtStart(hero);
        world.get<Fights>().show(hero, told, battle);
        world.get<Awards>().grant(hero, prize);
        world.get<Activities>().count(hero, Activity::FightWorldBoss);
        nextIfKilled();
        return true;
    }

    /** The prize grows with the damage, up to that for the last blow. */
    static Award prizeFor(const ActivityBattleAttribute& fought, int32_t damage, bool killed) {
        constexpr int32_t kWhole = 1000, kLeast = 100, kDamage = 100; // for one of the 1000 parts
        const int32_t parts = killed ? kWhole : std::min(kLeast + damage / kDamage, kWhole);
        Award prize;
        prize.add(Money_Paper, int32_t(int64_t(fought.Money) * parts / kWhole))
            .add(Value_Prestige, std::max(fought.MonsterLv * parts / kWhole, 1));
        if (drawBelow(kWhole) < size_t(parts))
            for (const auto& [item, count] : drawDrops(fought.Drop)) prize.add(item, count);
        return prize;
    }

    bool mustWait(const Hero& hero) { return int64_t(of_[hero].fightsAgain) > world.now(); }
    /** Each hero has a separate starting point outside the reach of the boss's blade, so that all
     *  figures and names are seen. At the first place stand those who wait after a fight. */
    static Place startOf(const Hero& hero, const MapFile& map) {
        constexpr Place kPlaces[] = {{110, 0},  {210, 0},  {310, 0},   {160, 55},
                                     {260, 55}, {60, 110}, {210, 110}, {310, 110}};
        const Place& aside = kPlaces[hero.unitId % std::size(kPlaces)];
        const Place place{map.bornX + aside.x, map.bornY + aside.y};
        return map.canStand(place.x, place.y) ? place : Place{map.bornX, map.bornY};
    }
    void putAtStart(Hero& hero) {
        const MapFile* map = world.findMap(kScene);
        if (!map) return;
        const Place start = startOf(hero, *map);
        world.get<Walking>().transmit(hero, start.x, start.y);
    }

    // Heroes without a player

    void tick() override {
        if (ending_) {
            tellBlood(); // who has skipped the last fight sees the fallen boss
            return end(State(ending_));
        }
        if (!isOn()) return;
        if (crowd_.empty() && !fighters().empty()) gather();
        if (isRunning() && othersTurn(kOthersInterval)) sendAnother();
        tellBlood();
        if (std::exchange(changed_, false)) tellRanks(fighters());
    }

    void sendAnother() {
        const Hero* hero = nextOther();
        if (!hero) return;
        attack(*hero);
        nextIfKilled();
    }
    /** Every second one stands on the map, where players see him run to the boss. */
    Hero* nextOther() {
        stepBack();
        if (!crowd_.empty() && ++turn_ % 2) {
            const size_t place = turn_ / 2 % crowd_.size();
            const bool isRight = kCrowdPlaces[place].x > kBoss.x;
            runner_ = place;
            world.get<Walking>().stroll(*crowd_[place], kBoss.x + (isRight ? kReach : -kReach),
                                        kBoss.y);
            return crowd_[place];
        }
        const auto& heroes = world.heroes();
        for (size_t tried = 0; tried < heroes.size(); ++tried) {
            Hero& hero = *heroes[++last_ % heroes.size()];
            if (isOther(hero)) return &hero;
        }
        return nullptr;
    }
    bool isOther(const Hero& hero) { return admits(hero) && !world.get<Home>().isLivedIn(hero); }

    /** Like a player after a fight, he is at his place again at once. */
    void stepBack() {
        if (!runner_) return;
        const auto [x, y] = kCrowdPlaces[*runner_];
        world.get<Walking>().transmit(*crowd_[*runner_], x, y);
        runner_.reset();
    }

    /** The strongest heroes without a player come to the map when a player is there, except those
     *  who walk through a town just now. The professions take turns, so that the crowd is mixed. */
    void gather() {
        Walking& walking = world.get<Walking>();
        for (const auto& hero : world.heroes())
            if (isOther(*hero) && !walking.isSeen(*hero)) crowd_.push_back(hero.get());
        std::ranges::stable_sort(crowd_, std::greater(), &Hero::level);
        std::map<uint8_t, size_t> counts; // by profession
        std::map<const Hero*, size_t> ranks;
        for (const Hero* hero : crowd_) ranks[hero] = counts[hero->profession]++;
        std::ranges::stable_sort(crowd_, {}, [&](const Hero* hero) { return ranks[hero]; });
        crowd_.resize(std::min(crowd_.size(), std::size(kCrowdPlaces)));
        for (size_t i = 0; i < crowd_.size(); ++i) {
            constexpr int32_t kStep = 60; // towards the boss, so that they look at him
            const auto [x, y] = kCrowdPlaces[i];
            walking.appear(*crowd_[i], kScene, x + (x > kBoss.x ? kStep : -kStep), y);
            walking.stroll(*crowd_[i], x, y);
        }
    }

    // Fighters

    std::vector<Hero*> fighters() const {
        std::vector<Hero*> found;
        for (const auto& hero : world.heroes())
            if (hero->inWorld() && hero->scene == kScene) found.push_back(hero.get());
        return found;
    }

    void tellInfo(Hero& hero, NetPacket_Null&) {
        const Deeds& deeds = of_[hero];
        NetPacket_GlobalBoss_Info info;
        info.attackBonus = deeds.inspires * WorldBossRules::kBonus;
        info.inspires = deeds.inspires;
        info.secondsLeft = secondsLeft();
        info.reviveSeconds =
            int32_t(std::max<int64_t>(int64_t(deeds.fightsAgain) - world.now(), 0));
        info.wave = wave_;
        hero.send(PacketId::BossInfo, info);
    }

    void enter(Hero& hero, NetPacket_Null& nothing) {
        if (!isOn() || ending_) return hero.refuse("百鬼夜行已经结束了");
        if (!admits(hero)) return hero.refuse("等级不足");
        Deeds& deeds = of_[hero];
        deeds.came = true;
        if (hero.scene != kScene) {
            const MapFile* map = world.findMap(kScene);
            if (!map) return;
            deeds.home = hero.scene;
            deeds.x = hero.x;
            deeds.y = hero.y;
            const Place start = startOf(hero, *map);
            world.get<Walking>().move(hero, kScene, start.x, start.y);
        }
        tellInfo(hero, nothing);
        tellRanks({&hero});
    }

    void goHome(Hero& hero) {
        const Deeds& deeds = of_[hero];
        if (hero.scene != kScene || deeds.home.empty()) return;
        world.get<Walking>().move(hero, deeds.home, deeds.x, deeds.y);
    }
    void leave(Hero& hero, NetPacket_Null&) { goHome(hero); }
    /** A player who returns to the game starts at his former place. */
    void arriving(Hero& hero) override { goHome(hero); }

    void inspire(Hero& hero, NetPacket_Null&) {
        int32_t& inspires = of_[hero].inspires;
        if (!isOn() || ending_ || hero.scene != kScene ||
            !hero.changeMoney(Money_Ingots, -WorldBossRules::InspirePrice(inspires)))
            return hero.send(PacketId::GlobalBossAddFail, NetPacket_Null());
        ++inspires;
        hero.send(PacketId::GlobalBossSelfAdd, NetPacket_Int(inspires));
        hero.send(PacketId::BossInspire,
                  NetPacket_IntString(inspires * WorldBossRules::kBonus, hero.name.c_str()));
    }

    void revive(Hero& hero, NetPacket_Null&) {
        if (ending_) return hero.refuse("百鬼夜行已经结束了");
        if (isRunning() && mustWait(hero)) {
            if (!hero.pay(Money_Ingots, WorldBossRules::kRevivePrice)) return;
            of_[hero].fightsAgain = 0;
        }
        hero.send(PacketId::BossRevive, NetPacket_Null());
    }

    // Rankings

    using Ranking = std::vector<GlobalBossRankEntry>;

    /** All entries with damage, the highest first. */
    static Ranking rank(const std::map<std::string, uint64_t>& damages) {
        Ranking ranking;
        for (const auto& [name, damage] : damages)
            if (damage) ranking.push_back({XString(name), damage});
        std::ranges::stable_sort(ranking, std::greater(), &GlobalBossRankEntry::damage);
        return ranking;
    }
    Ranking heroes() {
        std::map<std::string, uint64_t> damages;
        for (const auto& hero : world.heroes()) damages[hero->name] = of_[*hero].damage;
        return rank(damages);
    }
    Ranking guilds() {
        std::map<std::string, uint64_t> damages;
        for (const auto& hero : world.heroes())
            if (!hero->guildName.empty()) damages[hero->guildName] += of_[*hero].damage;
        return rank(damages);
    }

    template <class Record>
    static Record top(const Ranking& ranking) {
        Record record;
        record.ranking.assign(ranking.begin(),
                              ranking.begin() + ptrdiff_t(std::min(ranking.size(), kShownRows)));
        return record;
    }
    template <class Record>
    static Record own(const Ranking& ranking, const std::string& name) {
        Record record;
        const auto found =
            std::ranges::find_if(ranking, [&](const auto& row) { return row.name.view() == name; });
        record.rank = found == ranking.end() ? -1 : int32_t(found - ranking.begin()) + 1;
        if (found != ranking.end()) record.damage = found->damage;
        return record;
    }

    void tellRanks(const std::vector<Hero*>& present) {
        if (present.empty()) return;
        const Ranking byHero = heroes(), byGuild = guilds();
        const auto firstHeroes = top<NetPacket_GlobalBoss_Hero>(byHero);
        const auto firstGuilds = top<NetPacket_GlobalBoss_Guild>(byGuild);
        for (const Hero* hero : present) {
            hero->send(PacketId::GlobalBossHero, firstHeroes);
            hero->send(PacketId::GlobalBossGuild, firstGuilds);
            hero->send(PacketId::GlobalBossSelfHero,
                       own<NetPacket_GlobalBoss_SelfHero>(byHero, hero->name));
            hero->send(PacketId::GlobalBossSelfGuild,
                       own<NetPacket_GlobalBoss_SelfGuild>(byGuild, hero->guildName));
        }
    }

    /** Repeated often, because a client can't use it before its map is loaded. */
    void tellBlood() {
        const std::vector<Hero*> present = fighters();
        const MapFile* map = present.empty() ? nullptr : world.findMap(kScene);
        if (!map) return;
        NetPacket_SyncPopulaceBlood blood;
        blood.lifeRatio = wave_ ? float(life_) / float(std::max(mostLife(), 1)) : 1;
        for (const uint32_t number : map->battles()) {
            blood.unitId = MapFile::unitOf(number);
            for (const Hero* hero : present) hero->send(PacketId::SyncPopulaceBlood, blood);
        }
    }

    /** The first three get special awards, and every hero who took part gets one. */
    void rewardRanks() {
        const GlobalBossAttribute& prizes = *table();
        const Ranking ranking = heroes();
        if (!ranking.empty())
            world.get<Announcements>().tellAll("百鬼夜行散了，出力最多的是" +
                                               std::string(ranking[0].name.c_str()) + "！");
        for (size_t place = 0; place < ranking.size(); ++place) {
            Hero* hero = world.findHero(ranking[place].name.c_str());
            if (!hero || !of_[*hero].came) continue;
            constexpr int32_t kLess = 5;
            const bool first = place < prizes.Money.size();
            Award prize;
            prize.add(Money_Paper, first ? prizes.Money[place] : prizes.Money.back() / kLess)
                .add(Value_Prestige,
                     first ? prizes.Prestige[place] : prizes.Prestige.back() / kLess);
            if (first)
                for (const auto& [item, count] : drawDrops(prizes.Drops[place]))
                    prize.add(item, count);
            world.get<Awards>().grant(*hero, prize);
            world.get<Tips>().add(*hero, "GlobalBossAward", "百鬼夜行",
                                  "你的伤害排在第" + std::to_string(place + 1) + "名。\n得到：" +
                                      prize.describe());
        }
    }

    /** "bosslife 100": sets the life of the present boss; the heroes without a player stop
     *  attacking today. */
    bool setLife(Hero&, std::istream& words) {
        int32_t life;
        if (!(words >> life) || life < 1 || !isRunning()) return false;
        life_ = std::min(life, mostLife());
        othersFight = false;
        return true;
    }

    int32_t wave_ = 0;
    int32_t life_ = 0;
    int32_t strength_ = 100;       // per cent
    int32_t ending_ = 0;           // the state to set when no fight is running any more
    std::vector<Hero*> crowd_;     // the heroes without a player on the map, in their places
    std::optional<size_t> runner_; // the one who is at the boss
    size_t turn_ = 0;
    size_t last_ = 0; // index of the last hero without a player who attacked
    bool changed_ = false;
    OfEachHero<Deeds> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_world_boss(World& world) {
    return std::make_unique<WorldBoss>(world);
}

} // namespace peers
