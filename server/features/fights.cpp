#include "server/features/fights.h"

#include "Classes/att/populace_functions.h"
#include "server/drops.h"
#include "server/features/awards.h"
#include "server/features/companions.h"
#include "server/features/dungeons.h"
#include "server/features/formations.h"
#include "server/features/wallets.h"
#include "server/reach.h"

#include <random>

using namespace Hollowmere;

namespace peers {

namespace {

enum : uint16_t { kRecord = 111, kAward = 122, kNoFight = 275 };
constexpr uint8_t kSweep = 0x80, kChest = 0x81; // kinds of awards

Team opponents(const PopulaceFunction_Battle_Effector& battle) {
    return monsters({battle.Formation.begin(), battle.Formation.end()});
}

/** Also for battles, which name the same things. */
template <class Function>
NetPacket_BattleAward prizeOf(const Function& function) {
    NetPacket_BattleAward prize;
    prize.money = function.Money;
    prize.experience = function.Exp;
    for (const auto& [item, count] : drawDrops(function))
        prize.items.push_back({item->ID, uint32_t(count)});
    return prize;
}

} // namespace

Fights::Fights(World& theWorld) : Feature(theWorld) {
    answer(109, &Fights::request);
    answer(110, &Fights::sweep);
    Feature::order("fight", &Fights::order);
}

std::vector<Fights::Place> Fights::placesOf(const Hero& hero) {
    constexpr uint8_t kAlone = 5;
    const Formations::Formation* formation = world.get<Formations>().current(hero);
    if (!formation) return {{kAlone, 0}};
    const std::vector<Companion>& hired = world.get<Companions>().hired(hero);
    std::vector<Place> places;
    for (uint8_t slot = 0; slot < Formations::kSlots; ++slot) {
        if (formation->slots[slot] == Formations::kHero) places.push_back({slot, 0});
        for (size_t i = 0; i < hired.size(); ++i)
            if (hired[i].buddyId == formation->slots[slot] && hired[i].record())
                places.push_back({slot, i + 1});
    }
    return places;
}

Team Fights::teamOf(const Hero& hero) {
    Team team;
    if (const auto* formation = world.get<Formations>().current(hero))
        team.formation = theAtt.Find<FormationIntensifyAttribute>(formation->id);
    for (const auto& [slot, unit] : placesOf(hero)) {
        const Companion* companion = world.get<Companions>().find(hero, unit);
        Fighter& fighter = team.fighters.emplace_back();
        fighter.kind = companion ? QVBattlePlayer::kBuddy : QVBattlePlayer::kPlayer;
        fighter.record = companion ? static_cast<const BattleAttribute*>(companion->record())
                                   : findTemplate(hero.profession, hero.sex);
        fighter.level = companion ? companion->level : hero.level();
        fighter.name = hero.name;
        fighter.statistics = world.get<Wallets>().statistics(hero, unit);
        if (team.formation) fighter.statistics += team.formation->Intensify[slot];
        fighter.slot = slot;
    }
    return team;
}

Team Fights::opponentsAt(const std::string& scene, uint32_t unitId) {
    const auto map = MapFile::read(scene);
    const PlacedUnit* unit = map ? map->find(unitId) : nullptr;
    const auto function = unit && unit->function ? makeFunction(*unit->function) : nullptr;
    const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
    return battle ? opponents(*battle) : Team();
}

bool Fights::start(Hero& hero, const std::string& map, const Team& opponents,
                   NetPacket_BattleAward prize) {
    const Battle battle = fight(map, teamOf(hero), opponents, std::random_device()());
    if (!battle.won) {
        prize.money = -1;
        prize.secondReward = prize.experience = 0;
        prize.items.clear();
    }
    hero.send(kAward, prize);
    hero.send(kRecord, battle.record);
    return battle.won;
}

std::string Fights::objection(const Hero& hero, const std::string& scene, uint32_t unitId,
                              const PlacedUnit& unit) {
    const int32_t most = unit.number("MaxChallenge");
    if (most && world.get<Dungeons>().timesFought(hero, scene, unitId) >= uint32_t(most))
        return "今天的挑战次数用完了";
    if (hero.value(Value_Stamina) < unit.number("ExpendStamina")) return "体力不足";
    return {};
}

void Fights::request(Hero& hero, NetPacket_IntString& place) {
    const std::string scene = place.text.c_str();
    const auto unitId = uint32_t(place.value);
    const Reached unit = reach(world, hero, scene, unitId);
    const auto function = unit ? offer(world, hero, unit->function) : nullptr;
    const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
    const auto* chest = dynamic_cast<PopulaceFunction_AwardRandom_Effector*>(function.get());
    const std::string objects = !unit             ? unit.objection
                                : battle || chest ? objection(hero, scene, unitId, *unit.unit)
                                                  : "这里没有什么可打的";
    if (!objects.empty()) {
        hero.send(kNoFight, NetPacket_Null());
        return hero.refuse(objects);
    }

    hero.setValue(Value_Stamina, hero.value(Value_Stamina) - unit->number("ExpendStamina"));
    NetPacket_BattleAward prize = battle ? prizeOf(*battle) : prizeOf(*chest);
    if (battle) {
        prize.recommendedPower = uint32_t(battle->Recommend);
        prize.monsterLevel = uint32_t(battle->MonsterLv);
        const std::string map = battle->Scene.c_str();
        if (!start(hero, map.substr(map.find('/') + 1), opponents(*battle), prize)) return;
    } else {
        prize.kind = kChest;
        hero.send(kAward, prize);
    }
    reward(hero, prize);
    world.get<Dungeons>().won(hero, scene, unitId);
}

/** Who was beaten once is beaten again, so only the award is sent. */
void Fights::sweep(Hero& hero, NetPacket_IntIntString& place) {
    const std::string scene = place.text.c_str();
    const auto unitId = uint32_t(place.second);
    const Reached unit = reach(world, hero, scene, unitId);
    const auto function = unit ? offer(world, hero, unit->function) : nullptr;
    const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
    if (!battle || !world.get<Dungeons>().isWon(hero, scene, unitId))
        return hero.refuse("先亲手打赢它一次吧");
    const std::string objects = objection(hero, scene, unitId, *unit.unit);
    if (!objects.empty()) return hero.refuse(objects);
    hero.setValue(Value_Stamina, hero.value(Value_Stamina) - unit->number("ExpendStamina"));
    NetPacket_BattleAward prize = prizeOf(*battle);
    prize.kind = kSweep;
    hero.send(kAward, prize);
    reward(hero, prize);
    world.get<Dungeons>().won(hero, scene, unitId);
}

void Fights::reward(Hero& hero, const NetPacket_BattleAward& prize) {
    Award award;
    award.add(Money_Paper, prize.money).add(Value_Experience, prize.experience);
    for (const auto& [item, count] : prize.items)
        award.add(theAtt.Find<ItemAttribute>(item), int32_t(count));
    for (const auto& [slot, unit] : placesOf(hero))
        if (unit) world.get<Companions>().addExperience(hero, unit, prize.experience);
    world.get<Awards>().grant(hero, award);
}

/** "fight battle-weidu.scene 提灯小鬼 偷伞小鬼": they stand in the first slots. */
bool Fights::order(Hero& hero, std::istream& words) {
    std::string map, name;
    words >> map;
    std::vector<_GUID> slots;
    while (words >> name) {
        const auto* monster = record<BattleNpcAttribute>(name);
        if (!monster) return false;
        slots.push_back(monster->Guid);
    }
    NetPacket_BattleAward prize;
    prize.money = 50;
    prize.experience = 20;
    prize.recommendedPower = 500;
    prize.monsterLevel = uint32_t(hero.level()) + 3;
    if (slots.empty()) return false;
    start(hero, map, monsters(slots), prize);
    return true;
}

std::unique_ptr<Feature> make_fights(World& world) {
    return std::make_unique<Fights>(world);
}

} // namespace peers
