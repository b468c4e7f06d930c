#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/rules/daily_missions_rules.h"
#include "Classes/rules/victory_rules.h"
#include "server/feature.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/wallets.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"
#include "tools/balance/encounters.h"

#include <gtest/gtest.h>

#include <map>

using namespace Hollowmere;
using namespace peers;

namespace {

struct Preparation {
    int level = 1;
    std::vector<const char*> wears; // in addition to the first equipment
    uint32_t forged = 0;            // forging steps of all equipment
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

    /** The number of victories in a hundred fights. */
    int victories(int profession, const Preparation& preparation, const char* scene,
                  uint32_t battle) {
        constexpr uint32_t kPlacedByFile = 0x80000000;
        Team team = world.get<Fights>().teamOf(prepare(profession, preparation));
        for (const char* name : preparation.companions) {
            Fighter& fighter = team.fighters.emplace_back();
            fighter.kind = BattleCodes::kBuddy;
            fighter.record = record<BuddyAttribute>(name);
            fighter.statistics = fighter.record->BD;
            fighter.slot = uint8_t(2 * team.fighters.size() - 4); // in another row than the hero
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

TEST_F(Balance, PreparedHeroesWinTheFirstChapters) {
    constexpr char kFerry[] = "weidu.scene", kSlope[] = "yinghuopo.scene";
    const Preparation newcomer{2, {}, 0, {}}, alone{6, {"竹斗笠", "竹夜履"}, 1, {}},
        ready{6, {"竹斗笠", "竹夜履"}, 5, {"阿灯"}},
        withUnarmed{8, {"竹斗笠", "竹夜履"}, 8, {"阿灯", "石敢当"}};
    const struct {
        const Preparation& who;
        const char* scene;
        uint32_t battle;
        int least, most;
    } cases[] = {
        {newcomer, kFerry, 1, 100, 100}, {newcomer, kFerry, 2, 70, 100},
        {ready, kFerry, 4, 60, 100},     {alone, kSlope, 4, 0, 60},
        {withUnarmed, kSlope, 4, 0, 60},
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

/** The first fights are easy, and the first two leaders only want the team to stand well. From the
 *  third one on they want all pieces forged, and from the fourth one on also the levels that the
 *  errands beside the story give. */
TEST_F(Balance, LeadersWantMoreThanTheirQuestsAsk) {
    constexpr int kFights = 40, kMost = 36, kMany = 25, kFewest = 24, kSome = 7,
                  kBeginnersLevel = 15;
    constexpr int kForged = 8, kAlone = 10, kErrands = 4; // levels
    const std::map<std::string, std::vector<const char*>> places = {
        {"出谷之前", {"苇渡·路口"}},
        {"萤火的亲戚", {"苇渡·岔道", "苇渡·深处"}},
        {"苇渡水声", {"苇渡·首领"}},
        {"萤火坡的老邻居", {"萤火坡·首领"}},
        {"镇长的灯芯", {"旧灯市·路口", "旧灯市·岔道"}},
        {"旧灯市打烊", {"旧灯市·首领"}},
        {"纸人会眨眼", {"纸人巷·首领"}},
        {"谁在井边踩水", {"听雨井·路口"}},
        {"井里在叫谁", {"听雨井·首领"}}};
    const std::vector<Encounter> all = AllEncounters("package/placements.xml");
    world.begin(); // the residents know the equipment of each profession
    for (const int profession : {1, 2, 3}) {
        const std::vector<QuestFight> fights = FollowStory(world, profession, kBeginnersLevel);
        EXPECT_EQ(fights.size(), places.size());
        for (const auto& [quest, level, team] : fights)
            for (const char* place : places.at(quest->Name.c_str())) {
                const auto encounter = std::ranges::find(all, place, &Encounter::name);
                ASSERT_NE(encounter, all.end());
                const int won = Victories(Placed(team, *encounter), *encounter, kFights);
                const bool isFirst = level < kForged, isLeader = encounter->name.ends_with("首领");
                const bool wantsErrands = level > kAlone;
                const int least = wantsErrands           ? 0
                                  : isFirst && !isLeader ? kMost
                                  : isFirst || !isLeader ? kSome
                                                         : 0;
                const int most = isFirst || !isLeader ? kFights : kFewest;
                EXPECT_TRUE(won >= least && won <= most)
                    << won << " victories over " << encounter->name << ", profession "
                    << profession;
                const int errands = wantsErrands ? kErrands : 0;
                const PreparedTeam grown = Prepare(world, profession, level + errands, kCareful);
                EXPECT_GE(Victories(Placed(grown, *encounter), *encounter, kFights), kMany)
                    << encounter->name << ", profession " << profession << ", power "
                    << grown.power;
            }
    }
}

using Slots = std::vector<uint8_t>; // of the companions and of the hero

PreparedTeam StandingIn(const Slots& slots, PreparedTeam team) {
    EXPECT_EQ(team.team.fighters.size(), slots.size());
    for (size_t i = 0; i < slots.size(); ++i) team.team.fighters[i].slot = slots[i];
    return team;
}

int VictoriesAt(const Slots& slots, const PreparedTeam& team, const Encounter& encounter,
                int fights) {
    return Victories(StandingIn(slots, team), encounter, fights);
}

/** The first one hits who stands side by side, the second one who stands in line, and no armour
 *  helps. A player who only follows the quests may win if the team stands otherwise, and hardly if
 *  not. Even teams in forged equipment, which always win at the right places, lose many fights
 *  at the wrong ones. */
TEST_F(Balance, TheFirstLeadersAreBeatenByBetterFormations) {
    constexpr int kFights = 40, kSome = 6, kMany = 32, kNearlyAll = 38, kLastLevel = 7;
    const struct {
        const char *quest, *place;
        std::vector<uint8_t> wrong, right; // slots of the companions and of the hero
    } cases[] = {{"苇渡水声", "苇渡·首领", {3, 4}, {3, 1}},
                 {"萤火坡的老邻居", "萤火坡·首领", {0, 1, 4}, {0, 1, 2}}};
    const std::vector<Encounter> all = AllEncounters("package/placements.xml");
    world.begin();
    for (const int profession : {1, 2, 3}) {
        const std::vector<QuestFight> story = FollowStory(world, profession, kLastLevel);
        for (const auto& [quest, place, wrong, right] : cases) {
            const auto leader = std::ranges::find(all, place, &Encounter::name);
            const auto fight = std::ranges::find_if(
                story, [name = quest](const QuestFight& one) { return one.quest->Name == name; });
            ASSERT_TRUE(leader != all.end() && fight != story.end()) << place;
            const int won = VictoriesAt(right, fight->team, *leader, kFights);
            EXPECT_GE(won, kSome) << place << ", profession " << profession;
            EXPECT_LE(VictoriesAt(wrong, fight->team, *leader, kFights), won / 2)
                << place << ", profession " << profession;
            const PreparedTeam forged = Prepare(world, profession, fight->level, kCareful);
            EXPECT_GE(VictoriesAt(right, forged, *leader, kFights), kNearlyAll) << place;
            EXPECT_LE(VictoriesAt(wrong, forged, *leader, kFights), kMany) << place;
        }
    }
}

/** The victories with all stars. */
int FlawlessAt(const Slots& slots, const PreparedTeam& team, const Encounter& encounter,
               int fights) {
    const PreparedTeam placed = StandingIn(slots, team);
    int flawless = 0;
    for (int seed = 0; seed < fights; ++seed) {
        const Battle battle = fight("", placed.team, encounter.opponents, uint32_t(seed));
        flawless += battle.won && !StarsLost(battle.fallen, battle.lifeLeft);
    }
    return flawless;
}

struct Placing {
    const char* place;
    int level;
    Slots wrong, right;
};

/** Careful players have `most` such victories of forty in the wrong places, `least` in the right.
 */
void ExpectPlacesMatter(peers::World& world, const std::vector<Placing>& cases,
                        decltype(VictoriesAt)& victoriesAt, int most, int least) {
    constexpr int kFights = 40;
    const std::vector<Encounter> all = AllEncounters("package/placements.xml");
    world.begin();
    for (const auto& [place, level, wrong, right] : cases)
        for (const int profession : {1, 2, 3}) {
            const auto encounter = std::ranges::find(all, place, &Encounter::name);
            ASSERT_NE(encounter, all.end()) << place;
            const PreparedTeam team = Prepare(world, profession, level, kCareful);
            EXPECT_LE(victoriesAt(wrong, team, *encounter, kFights), most) << place << profession;
            EXPECT_GE(victoriesAt(right, team, *encounter, kFights), least) << place << profession;
        }
}

/** The leader of the fifth valley strikes who stands behind, that of the seventh the middle row. */
TEST_F(Balance, LaterLeadersAskWhereTheTeamStands) {
    ExpectPlacesMatter(world,
                       {{"听雨井·首领", 15, {6, 7, 5, 8, 4}, {1, 3, 4, 5, 7}},
                        {"雾桥·首领", 21, {1, 4, 3, 5, 7}, {0, 2, 4, 6, 8}}},
                       VictoriesAt, 16, 30);
}

/** Small fights practise the tricks of the leaders. Whoever stands badly loses stars there. */
TEST_F(Balance, SmallFightsAskWhereTheTeamStands) {
    ExpectPlacesMatter(
        world,
        {{"萤火坡·岔道", 8, {3, 4, 1}, {0, 1, 2}}, {"纸人巷·岔道", 13, {3, 0, 4, 1}, {0, 2, 4, 3}}},
        FlawlessAt, 20, 30);
}

/** Fighting is the way to grow; the daily missions only help. */
TEST(Experience, ComesFromFightsMoreThanFromDailyMissions) {
    constexpr int kFirst = 24, kLast = 60, kExperience = 6; // kind of a mission's award
    const DataFiles tables{"package/assets"};
    theAtt.Reload(true, true, true);
    const std::vector<Encounter> all = AllEncounters("package/placements.xml");
    for (int level = kFirst; level <= kLast; ++level) {
        int32_t fights = 0, missions = 0;
        for (const Encounter& encounter : all)
            if (encounter.stamina && encounter.level <= level)
                fights = std::max(fights, encounter.experience / encounter.stamina *
                                              theAtt.VipCapabilities.front().MaxStamina);
        for (const auto& group : theAtt.List<MissionDailyAttribute>().Records())
            if (group->Award == kExperience) missions += DailyAward(*group, level);
        EXPECT_GT(fights, 2 * missions) << "at level " << level;
    }
}

/** The recommended power was measured in thousands of fights. This test repeats some of them,
 *  because monsters and heroes may have changed since then. */
TEST(RecommendedPower, WinsNineOfTenFights) {
    constexpr size_t kEach = 13; // every 13th of 260 fights
    constexpr int kFights = 10, kOfOneTeam = 12 * kFights, kLastLevel = 100;
    const DataFiles tables{"package/assets"};
    theAtt.Reload(true, true, true);
    Heroes heroes;
    const std::vector<Encounter> all = AllEncounters("package/placements.xml");
    ASSERT_GT(all.size(), 200u);
    for (size_t i = 0; i < all.size(); ++i) {
        const Encounter& encounter = all[i];
        EXPECT_GT(encounter.recommended, 0) << encounter.name << ": run measure_strength";
        for (const PreparedTeam& team : heroes.BeginnersFor(encounter))
            if (team.power >= encounter.recommended && encounter.name.ends_with("首领"))
                EXPECT_GE(Victories(team, encounter, kOfOneTeam), kOfOneTeam * 7 / 10)
                    << encounter.name << " with new companions and " << team.power << " of "
                    << encounter.recommended;
        if (i % kEach != 0) continue;
        int level = encounter.level, care = kCareful;
        PreparedTeam team = heroes.For(encounter, 1, level, care);
        while (team.power < encounter.recommended && (level < kLastLevel || care < kThorough)) {
            level < kLastLevel ? level += 2 : care += 1;
            team = heroes.For(encounter, 1, std::min(level, kLastLevel), care);
        }
        EXPECT_GE(Victories(team, encounter, kFights), 7)
            << encounter.name << " with " << team.power << " of " << encounter.recommended;
    }
}

} // namespace
