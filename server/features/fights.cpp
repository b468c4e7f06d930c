#include "server/features/fights.h"

#include "server/features/companions.h"
#include "server/features/formations.h"
#include "server/features/wallets.h"

#include <random>

using namespace Hollowmere;

namespace peers {

namespace {

enum : uint16_t { kRecord = 111, kAward = 122 };

} // namespace

Fights::Fights(World& theWorld) : Feature(theWorld) {
    Feature::order("fight", &Fights::order);
}

Team Fights::teamOf(const Hero& hero) {
    Team team;
    const auto add = [&](size_t slot, size_t unit) {
        const Companion* companion = world.get<Companions>().find(hero, unit);
        Fighter& fighter = team.fighters.emplace_back();
        fighter.kind = companion ? QVBattlePlayer::kBuddy : QVBattlePlayer::kPlayer;
        fighter.record = companion ? static_cast<const BattleAttribute*>(companion->record())
                                   : findTemplate(hero.profession, hero.sex);
        fighter.level = companion ? companion->level : hero.level();
        fighter.name = hero.name;
        fighter.statistics = world.get<Wallets>().statistics(hero, unit);
        if (team.formation) fighter.statistics += team.formation->Intensify[slot];
        fighter.slot = uint8_t(slot);
    };
    const Formations::Formation* formation = world.get<Formations>().current(hero);
    if (!formation) {
        add(5, 0);
        return team;
    }
    team.formation = theAtt.Find<FormationIntensifyAttribute>(formation->id);
    const std::vector<Companion>& hired = world.get<Companions>().hired(hero);
    for (size_t slot = 0; slot < Formations::kSlots; ++slot) {
        if (formation->slots[slot] == Formations::kHero) add(slot, 0);
        for (size_t i = 0; i < hired.size(); ++i)
            if (hired[i].buddyId == formation->slots[slot] && hired[i].record()) add(slot, i + 1);
    }
    return team;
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
