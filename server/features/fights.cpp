/*
 * Runs the fights of heroes against the monsters and chests of a map. request() checks reach,
 * daily limit and stamina, takes the stamina, has the battle computed, shows it and then pays the
 * award and records the victory. sweep() takes the same path without a battle. Teams are built
 * from formation, companions, wallets and skills. Records of battles are kept as text, so that
 * replay() can send them again, for as long as some feature still lists their numbers.
 */
#include "server/features/fights.h"

#include "Classes/att/populace_functions.h"
#include "Classes/rules/level_penalty.h"
#include "Classes/rules/victory_rules.h"
#include "framework/base64.h"
#include "server/chance.h"
#include "server/drops.h"
#include "server/features/awards.h"
#include "server/features/companions.h"
#include "server/features/dungeons.h"
#include "server/features/formations.h"
#include "server/features/hero_states.h"
#include "server/features/skills.h"
#include "server/features/wallets.h"
#include "server/reach.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

/** The award in the form that the client shows. */
NetPacket_BattleAward recordOf(const Award& prize, Fights::Kind kind = Fights::kDungeon) {
    // Anything that the award does not contain is shown as 0.
    const auto amount = [&prize](int value) {
        const auto found = prize.amounts.find(value);
        return found != prize.amounts.end() ? found->second : 0;
    };
    NetPacket_BattleAward packet;
    packet.money = amount(Money_Paper);
    packet.secondReward = amount(Money_GhostCrystals);
    packet.experience = amount(Value_Experience);
    packet.kind = kind;
    for (const auto& [item, count] : prize.items) packet.items.push_back({item, uint32_t(count)});
    return packet;
}

// After a defeat the prize is replaced by an empty one, and money of -1 marks the defeat for the
// client. Callers can therefore pass the prize without looking at the outcome.
NetPacket_BattleAward recordOf(const Award& victory, const Battle& battle,
                               const Fights::Advice& advice, Fights::Kind kind) {
    NetPacket_BattleAward told = recordOf(battle.won ? victory : Award(), kind);
    if (!battle.won) told.money = -1;
    told.recommendedPower = uint32_t(advice.recommendedPower);
    // Only dungeons have a penalty for levels, which the player is told with the monsters' level.
    if (kind == Fights::kDungeon) told.monsterLevel = uint32_t(advice.monsterLevel);
    return told;
}

} // namespace

Fights::Fights(World& theWorld) : Feature(theWorld) {
    answer(Request::Fight, &Fights::request);
    answer(Request::Sweep, &Fights::sweep);
    answer(Request::OldBattle, &Fights::replay);
    Feature::order("fight", &Fights::order);
}

// Pairs each occupied slot with a unit: 0 is the hero, and i + 1 is the companion at index i. With
// the hero in slot 2 and the first companion in slot 4, the result is {2, 0}, {4, 1}. Companions
// without a record are left out, since teamOf() needs it. Without a formation the hero stands
// alone in slot 5.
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
        // Null stands for the hero, and each choice below depends on that.
        const Companion* companion = world.get<Companions>().find(hero, unit);
        Fighter& fighter = team.fighters.emplace_back();
        fighter.kind = companion ? BattleCodes::kBuddy : BattleCodes::kPlayer;
        // The cast gives both branches of the conditional a common type.
        fighter.record = companion ? static_cast<const BattleAttribute*>(companion->record())
                                   : findTemplate(hero.profession, hero.sex);
        fighter.level = companion ? companion->level : hero.level();
        fighter.name = hero.name;
        fighter.statistics = world.get<Wallets>().statistics(hero, unit);
        // The bonus belongs to the slot, not to the fighter, so it changes with the place in the
        // formation.
        if (team.formation) fighter.statistics += team.formation->Intensify[slot];
        fighter.slot = slot;
        if (!companion) fighter.skill = world.get<Skills>().skillOf(hero);
    }
    return team;
}

// An empty encounter comes back when the map, the unit or its function is missing, or when the
// function is not a battle. The battle is part of the function object, which ends with this call,
// so everything is worked out from it here.
Fights::Encounter Fights::encounterAt(const std::string& scene, uint32_t unitId) {
    const auto map = MapFile::read(scene);
    const PlacedUnit* unit = map ? map->find(unitId) : nullptr;
    const auto function = unit && unit->function ? makeFunction(*unit->function) : nullptr;
    const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
    if (!battle) return {};
    return {monsters(battle->Formation), prizeOf(*battle), unit->record->DoubleGold, *battle};
}

// The penalty for levels weakens the hero's side only; the opponents enter as they were given. A
// new random number goes into each fight, so the same teams can end differently.
Battle Fights::fightFor(const Hero& hero, const std::string& map, const Team& opponents,
                        int32_t monsterLevel) {
    Team team = teamOf(hero);
    weaken(team, LevelPenalty(monsterLevel, hero.level()));
    return fight(map, team, opponents, chance()());
}

void Fights::show(const Hero& hero, const Award& victory, const Battle& battle,
                  const Advice& advice, Kind kind) {
    show(hero, recordOf(withMoneyCounted(hero, victory), battle, advice, kind), battle);
}

void Fights::show(const Hero& hero, const Award& prize, Kind kind) {
    hero.send(PacketId::BattleAward, recordOf(withMoneyCounted(hero, prize), kind));
}

// For showing only: the granted award keeps its items. Each of them is unpacked alone, and if
// nothing but paper money comes out, that is added to the amounts. With 100 paper and a purse of
// 200, the client shows 300 and no purse. Anything that also brings something else stays an item.
Award Fights::withMoneyCounted(const Hero& hero, const Award& prize) {
    Award counted{prize.amounts, {}};
    for (const auto& goods : prize.items) {
        const Award gain = world.get<Awards>().unpack(hero, {{}, {goods}});
        if (gain.items.empty() && gain.amounts.size() == 1 && gain.amounts.contains(Money_Paper))
            counted.add(gain);
        else
            counted.items.push_back(goods);
    }
    return counted;
}

// Stored battles

void Fights::Remembered::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "number", number);
    keep(node, load, "text", text);
    keep(node, load, "record", record);
}

void Fights::SerializeXml(XmlNode& node, int load) {
    keepEach(node, load, "battle", remembered_);
}

// The record is bytes, so it is coded as Base64 to fit into the XML of the world file. The
// returned number is what a feature must list for the battle to be kept.
_GUID Fights::remember(const Battle& battle, const std::string& text) {
    VBase64Coder coder;
    const auto& bytes = battle.record.bytes();
    coder.Encode(bytes.data(), uint32_t(bytes.size()));
    // Cleaning up asks every feature, so it happens only at the limit, which is then set anew:
    // with 40 battles left, it is 40 + kMoreRemembered. It has to come before the new battle is
    // added, because no feature can list that one yet.
    if (remembered_.size() >= mostRemembered_) {
        forget();
        mostRemembered_ = remembered_.size() + kMoreRemembered;
    }
    remembered_.push_back({randomGuid(), text, coder.EncodedMessage()});
    world.noteChange();
    return remembered_.back().number;
}

// A battle survives if at least one feature lists its number. The numbers are sorted because
// binary_search requires it.
void Fights::forget() {
    std::vector<_GUID> listed;
    for (const auto& [name, feature] : world.features()) feature->listBattles(listed);
    std::ranges::sort(listed);
    std::erase_if(remembered_, [&](const Remembered& battle) {
        return !std::ranges::binary_search(listed, battle.number);
    });
}

void Fights::replay(Hero& hero, NetPacket_Guid& number) {
    for (const Remembered& battle : remembered_) {
        if (battle.number != number.guid) continue;
        VBase64Coder coder;
        coder.Decode(battle.record.data(), uint32_t(battle.record.size()));
        // The description goes ahead of the record that it belongs to.
        hero.send(PacketId::PlayBattleDescript, NetPacket_String(XString(battle.text)));
        return hero.send(PacketId::OldBattle,
                         BattleRecord(coder.DecodedMessage(), coder.DecodedLength()));
    }
    // No battle will follow, so the client is told to stop waiting for one before it shows the
    // reason.
    hero.send(PacketId::StopLoadingLayer, NetPacket_Null());
    hero.refuse("太久以前的战斗，已经没有人记得了");
}

// The reason why the hero can't fight there now, or an empty text. Nothing is paid or counted
// here; the callers do that once they have an empty answer.
std::string Fights::objection(const Hero& hero, const std::string& scene, uint32_t unitId,
                              const PlacedUnit& unit) {
    const auto most = uint32_t(unit.number("MaxChallenge"));
    if (!world.get<Dungeons>().hasChallengeLeft(hero, scene, unitId, most))
        return "今天的挑战次数用完了";
    if (hero.value(Value_Stamina) <
        world.get<HeroStates>().staminaPrice(hero, unit.number("ExpendStamina")))
        return "体力不足";
    return {};
}

void Fights::request(Hero& hero, NetPacket_IntString& place) {
    const std::string scene = place.text.c_str();
    const auto unitId = uint32_t(place.value);
    const Reached unit = reach(world, hero, scene, unitId);
    // Null when the unit is out of reach or offers nothing. The casts below turn null into null,
    // so no further test is needed for them.
    const auto function = unit ? offer(world, hero, unit->function) : nullptr;
    // Features that own fighting places are asked first. If one of them takes the fight, the
    // limits, the stamina and the award below don't apply.
    for (const auto& [name, feature] : world.features())
        if (auto* owner = function ? dynamic_cast<FightingPlace*>(feature.get()) : nullptr)
            if (owner->fightAt(hero, scene)) return;
    const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
    const auto* chest = dynamic_cast<PopulaceFunction_AwardRandom_Effector*>(function.get());
    const bool isTaken = world.get<Dungeons>().isWon(hero, scene, unitId);
    // The order matters: objection() gets *unit.unit and may be called only after the unit was
    // reached. When no reason remains, either battle or chest is set, and the choice of the prize
    // below relies on that.
    const std::string reason = !unit              ? unit.objection
                               : chest && isTaken ? "这里已经空了"
                               : battle || chest  ? objection(hero, scene, unitId, *unit.unit)
                                                  : "这里没有什么可打的";
    if (!reason.empty()) {
        hero.send(PacketId::StopLoadingLayer, NetPacket_Null());
        return hero.refuse(reason);
    }

    // Paid before the fight, so a defeat costs stamina too. The daily limit differs: it counts
    // victories, through won() at the end.
    world.get<HeroStates>().payStamina(hero, unit->number("ExpendStamina"));
    Award prize = battle ? prizeOf(*battle) : prizeOf(*chest);
    if (battle) {
        const std::string map = battle->Scene.c_str();
        // Keeps what follows the first slash: "a/b.scene" becomes "b.scene". Without a slash,
        // find() returns npos, and npos + 1 is 0, so the whole name stays.
        const Battle fought = fightFor(hero, map.substr(map.find('/') + 1),
                                       monsters(battle->Formation), battle->MonsterLv);
        if (fought.won) {
            // What the hero's states add comes first; the stars then change the money.
            world.get<HeroStates>().teachMore(hero, prize);
            prize = praised(std::move(prize), fought);
        }
        // Battle and prize are sent before the prize is granted. A defeat ends here, with no award
        // and no entry among the victories.
        show(hero, prize, fought, *battle);
        if (!fought.won) return;
    }
    reward(hero, prize);
    if (chest) show(hero, prize, kChest);
    // For a chest this entry is what makes isTaken true at the next attempt.
    world.get<Dungeons>().won(hero, scene, unitId);
}

/** The enemy was already beaten, so no battle is computed and only the award is sent. */
void Fights::sweep(Hero& hero, NetPacket_IntIntString& place) {
    const std::string scene = place.text.c_str();
    // Here the unit is in the second number of the packet, unlike in request(), where it is the
    // only one.
    const auto unitId = uint32_t(place.second);
    const Reached unit = reach(world, hero, scene, unitId);
    const auto function = unit ? offer(world, hero, unit->function) : nullptr;
    const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
    if (!battle || !world.get<Dungeons>().isWon(hero, scene, unitId))
        return hero.refuse("先亲手打赢它一次吧");
    const std::string reason = objection(hero, scene, unitId, *unit.unit);
    if (!reason.empty()) return hero.refuse(reason);
    world.get<HeroStates>().payStamina(hero, unit->number("ExpendStamina"));
    // praised() is left out, since without a battle there are no losses to count stars from; the
    // money is paid as the tables state it.
    Award prize = prizeOf(*battle);
    world.get<HeroStates>().teachMore(hero, prize);
    reward(hero, prize);
    show(hero, prize, kSweep);
    // A sweep counts as a fight of today like any other, so the daily limit holds for both
    // together.
    world.get<Dungeons>().won(hero, scene, unitId);
}

// Stars change only the paper money, by the fallen and the life left in the battle. A prize
// without paper money passes through unchanged.
Award Fights::praised(Award prize, const Battle& victory) {
    const auto money = prize.amounts.find(Money_Paper);
    if (money != prize.amounts.end())
        money->second = MoneyWithStars(money->second, StarsLost(victory.fallen, victory.lifeLeft));
    return prize;
}

void Fights::reward(Hero& hero, const Award& victory) {
    teachCompanions(hero, victory);
    world.get<Awards>().grant(hero, victory);
}

// Each companion in the formation learns the full amount, not a share of it. Unit 0 is skipped
// because the hero's own experience comes with the grant in reward(). Hired companions outside the
// formation learn nothing.
void Fights::teachCompanions(Hero& hero, const Award& award) {
    const auto learned = award.amounts.find(Value_Experience);
    if (learned == award.amounts.end()) return;
    for (const auto& [slot, unit] : placesOf(hero))
        if (unit) world.get<Companions>().addExperience(hero, unit, learned->second);
}

/** "fight battle-weidu.scene 提灯小鬼 - 偷伞小鬼": these monsters stand in the first slots, of
 *  which "-" leaves one free. Or against the team of another hero: "fight battle-weidu.scene
 *  柳三更". */
bool Fights::order(Hero& hero, std::istream& words) {
    std::string map, name;
    words >> map;
    std::vector<_GUID> slots;
    Team opponents;
    while (words >> name) {
        // Names of heroes are tried before those of monsters. If several heroes are named, the
        // last one's team counts.
        if (const Hero* other = world.findHero(name)) {
            opponents = teamOf(*other);
            continue;
        }
        const auto* monster = name == "-" ? nullptr : record<BattleNpcAttribute>(name);
        if (!monster && name != "-") return false;
        // A free slot is an empty GUID, which keeps the later monsters in their places.
        slots.push_back(monster ? monster->Guid : _GUID());
    }
    // Monsters win over a hero's team when the words name both.
    if (!slots.empty()) opponents = monsters(slots);
    if (opponents.fighters.empty()) return false;
    // A hero of level 10 fights at monster level 13, which also enters the penalty for the hero's
    // team.
    const int32_t level = hero.level() + 3;
    const Battle battle = fightFor(hero, map, opponents, level);
    // Computed even after a defeat; show() then ignores it, and the test below keeps it from being
    // granted.
    const Award prize = praised(Award().add(Money_Paper, 50).add(Value_Experience, 20), battle);
    show(hero, prize, battle, {500, level});
    if (battle.won) reward(hero, prize);
    return true;
}

std::unique_ptr<Feature> make_fights(World& world) {
    return std::make_unique<Fights>(world);
}

} // namespace peers
