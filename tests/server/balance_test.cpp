#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "server/feature.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/wallets.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>

using namespace Hollowmere;
using namespace peers;

namespace {

struct Preparation {
    int level = 1;
    std::vector<const char*> wears; // besides what a hero is born with
    uint32_t forged = 0;            // all of it
    std::vector<const char*> companions;
};

class Balance : public testing::Test {
protected:
    Balance() { theAtt.Reload(true, true, true); }

    Hero& prepare(int profession, const Preparation& preparation) {
        Hero& hero = *world.addHero(std::to_string(world.heroes().size()));
        hero.profession = uint8_t(profession);
        hero.sex = 1;
        for (const auto& [name, feature] : world.features()) feature->born(hero);
        hero.setLevel(preparation.level);
        Wallet& worn = *world.get<Wallets>().find(hero, 0, Wallet_Worn);
        for (const char* name : preparation.wears) {
            const auto* item = record<ItemAttribute>(name);
            worn.slots[size_t(item->Slot)] = Goods(*item);
        }
        for (Goods& goods : worn.slots) {
            if (!goods) continue;
            GoodsDetails details = goods.details();
            details.Forge = preparation.forged;
            goods.setDetails(details);
        }
        return hero;
    }

    /** Of a hundred fights. */
    int victories(int profession, const Preparation& preparation, const char* scene,
                  uint32_t battle) {
        constexpr uint32_t kPlacedByFile = 0x80000000;
        Team team = world.get<Fights>().teamOf(prepare(profession, preparation));
        for (const char* name : preparation.companions) {
            Fighter& fighter = team.fighters.emplace_back();
            fighter.kind = BattleCodes::kBuddy;
            fighter.record = record<BuddyAttribute>(name);
            fighter.statistics = fighter.record->BD;
            fighter.slot = uint8_t(team.fighters.size() - 2);
        }
        const Team opponents = Fights::opponentsAt(scene, battle | kPlacedByFile);
        EXPECT_FALSE(opponents.fighters.empty());
        int won = 0;
        for (uint32_t seed = 0; seed < 100; ++seed) won += fight("", team, opponents, seed).won;
        return won;
    }

    const DataFiles tables{"package/assets"};
    World world;
};

TEST_F(Balance, TheFirstChaptersAreWonByWhoPrepares) {
    constexpr char kFerry[] = "weidu.scene", kSlope[] = "yinghuopo.scene";
    const Preparation newcomer{2, {}, 0, {}}, withHat{4, {"竹斗笠"}, 1, {}},
        alone{6, {"竹斗笠", "竹腰带"}, 1, {}}, ready{6, {"竹斗笠", "竹腰带"}, 5, {"阿灯"}},
        readier{6, {"竹斗笠", "竹腰带"}, 5, {"阿灯", "石敢当"}};
    const struct {
        const Preparation& who;
        const char* scene;
        uint32_t battle;
        int least, most;
    } cases[] = {
        {newcomer, kFerry, 1, 100, 100}, {newcomer, kFerry, 2, 95, 100},
        {withHat, kFerry, 4, 95, 100},   {alone, kSlope, 4, 0, 30},
        {ready, kSlope, 4, 80, 100},     {readier, kSlope, 4, 98, 100},
    };
    for (const auto& [who, scene, battle, least, most] : cases) {
        for (const int profession : {1, 2, 3}) {
            const int won = victories(profession, who, scene, battle);
            EXPECT_TRUE(won >= least && won <= most)
                << won << " victories of profession " << profession << ", level " << who.level
                << " with " << who.companions.size() << " companions, in battle " << battle
                << " of " << scene;
        }
    }
}

/** The others who live in the world are prepared as players of their levels are. */
TEST(SpecialBalance, FirstFightsAreWonAtOnceAndTheLastOnesLater) {
    const DataFiles tables{"package/assets"};
    Peers servers;
    Player player(servers); // the world has begun
    player.Enter("甲");
    const std::lock_guard lock(servers.world().mutex);
    std::vector<const Hero*> heroes;
    for (const auto& hero : servers.world().heroes()) heroes.push_back(hero.get());
    std::ranges::sort(heroes, {}, [](const Hero* hero) { return hero->level(); });
    const auto victories = [&](int level, const Team& opponents) { // of nine
        const auto strongEnough = [level](const Hero* hero) { return hero->level() >= level; };
        const auto first = std::min(std::ranges::find_if(heroes, strongEnough), heroes.end() - 3);
        int won = 0;
        for (auto hero = first; hero != first + 3; ++hero)
            for (uint32_t seed = 0; seed < 3; ++seed)
                won += fight("", servers.world().get<Fights>().teamOf(**hero), opponents, seed).won;
        return won;
    };
    const auto check = [&](const std::string& place, int level, const auto& first,
                           const auto& last) {
        EXPECT_GE(victories(level, monsters(first)), 5) << place;
        EXPECT_LE(victories(level, monsters(last)), 8) << place;
        EXPECT_GE(victories(level + 18, monsters(last)), 3) << place;
    };
    constexpr int kBanquetOpens = 23, kHellOpens = 28;
    for (const auto& table : theAtt.List<DinnerAttribute>().Records())
        check(table->Name.c_str(), std::max(table->MinLevel, kBanquetOpens),
              table->Stages.front().Formation, table->Stages.back().Formation);
    for (const auto& road : theAtt.List<HellroadAttribute>().Records())
        check(road->Name.c_str(), std::max(road->MinLevel, kHellOpens),
              road->Stages.front().Formation, road->Stages.back().Formation);
    for (int floor = 1; floor <= 5; ++floor) {
        const int level = 40 + 5 * floor;
        int easy = 0, hard = 0;
        for (uint32_t unit = 1; unit <= 14; unit += 2) { // each stands there twice
            const Team team = Fights::opponentsAt("samsara" + std::to_string(floor) + ".scene",
                                                  0x80000000 | unit);
            const int won = victories(level, team);
            easy += won >= 6;
            hard += won <= 6;
        }
        EXPECT_GE(easy, 2) << "floor " << floor;
        EXPECT_GE(hard, 2) << "floor " << floor;
    }
}

} // namespace
