/*
 * Lets the peers helpers fight battles, or writes records by hand, and plays the bytes back
 * through SilentBattle and its subclasses. A battle first takes the bytes in read, which can
 * refuse them; PlayOneAction then advances the replay until it returns a negative number. The
 * subclasses watch through the OnPlay callbacks or look at attack_ after a step, and they call
 * ClearAttackInfo themselves so that a blow is not counted twice. Seeds make the fights
 * repeatable, and several checks compare totals over many seeds.
 */
#include "Classes/att/attribute_content.h"
#include "server/fight.h"
#include "server/records.h"
#include "tests/support/data_files.h"
#include "tests/support/silent_battle.h"

#include <algorithm>
#include <cmath>
#include <gmock/gmock.h>
#include <map>
#include <random>
#include <set>

using namespace Hollowmere;
using peers::BattleRecord;
using peers::record;
using testing::ElementsAre;

namespace {

/** Records everything that the replay reports. */
class Told : public SilentBattle {
public:
    std::vector<std::string> lines;

private:
    static std::string number(const State& state) { return std::to_string(state->index); }
    // An attack names units while the index is in the states, so the number needs a search; a unit
    // without a state gives a dash.
    std::string number(const Unit& unit) const {
        for (const State& state : get_States())
            if (state->unit == unit) return number(state);
        return "-";
    }
    void OnPlayFinished() override { lines.push_back("end"); }
    void OnPlayActionChanged(const State& state, int value, bool jump) override {
        lines.push_back("bar " + number(state) + "=" + std::to_string(value) + (jump ? "!" : ""));
    }
    void OnPlayDead(const State&, int a, int b) override {
        lines.push_back("lives " + std::to_string(a) + " " + std::to_string(b));
    }
    void OnPlayAttack(AttackInfo& attack) override {
        std::string line = "attack " + number(attack.attacker) + ">" + number(attack.target);
        for (const auto& hit : attack.hits)
            line += " " + number(hit.state) + ":" + std::to_string(hit.amount) +
                    (hit.critical ? "!" : "");
        if (attack.deferredState) line += " later " + std::to_string(attack.deferredAction);
        lines.push_back(line);
        ClearAttackInfo(attack);
    }
};

/** Counts the blows of fighters who must be near, and those that look right. */
class Blows : public SilentBattle {
public:
    int all = 0, beside = 0, alone = 0;
    int fewestSteps = 1000; // between two blows

    void count() {
        int steps = 1000; // since the last blow
        // A blow sets steps to 0, and the results are added up from its own call until the next
        // blow. The 1000 at the start and after a skill keeps those gaps from becoming the
        // minimum.
        for (int result; (result = PlayOneAction()) >= 0; steps += result) {
            if (attack_.target) {
                look(*of(attack_.attacker), *of(attack_.target));
                fewestSteps = std::min(fewestSteps, steps);
                steps = attack_.skill ? 1000 : 0; // the replay waits for a skill
            }
            ClearAttackInfo(attack_);
        }
    }

private:
    State of(const Unit& unit) const {
        // The unit must belong to this battle, as the found state is dereferenced at once.
        return *std::ranges::find(get_States(), unit,
                                  [](const State& state) { return state->unit; });
    }
    static double cellsBetween(const QVFormationState& one, const QVFormationState& other) {
        return std::hypot(one.x - other.x, one.y - other.y) / QVFormation::kGrid;
    }
    void look(const QVFormationState& attacker, const QVFormationState& target) {
        // Distances are in grid cells: a target two cells across and one down is 2.24 away and
        // counts as beside, one three cells away does not.
        constexpr double kLeap = 2.7, kBody = 0.5; // who is not beside the target leaps there
        if (attack_.skill || attacker.unit->get_Stats()->Get(BattleData_FireRange).value > 1)
            return;
        ++all;
        beside += cellsBetween(attacker, target) < kLeap;
        // Counts the blow if no other living fighter, the target included, is within half a cell
        // of the attacker. The attacker has to be left out, since its distance to itself is 0.
        alone += std::ranges::none_of(get_States(), [&](const State& other) {
            return other.get() != &attacker && other->life > 0 &&
                   cellsBetween(attacker, *other) < kBody;
        });
    }
};

/** Counts for how many of its turns a fighter keeps a state, and states that come a second time. */
class States : public SilentBattle {
public:
    int all = 0, twice = 0;
    std::set<int> turns;

    void count() {
        while (PlayOneAction() >= 0) {
            if (attack_.target) {
                // Strokes are added before the new states are entered, so a state gained in this
                // step starts at 0 and leaves out the stroke that came with it.
                for (auto& [key, strokes] : kept_) strokes += key.first == attack_.attacker;
                ClearAttackInfo(attack_);
            }
            // The exchange empties the list, so that a gain is seen once. emplace inserts nothing
            // if the unit still has this state, and that counts as a second time.
            for (const auto& [unit, state] : std::exchange(attack_.bufferGains, {})) {
                ++all;
                twice += !kept_.emplace(std::pair(unit, state), 0).second;
            }
        }
    }

private:
    void OnPlayBufferChanged(const State& state, int sign, bool) override {
        // The state must have been entered in kept_ before it ends here, since an empty node has
        // no mapped value.
        turns.insert(kept_.extract({state->unit, sign}).mapped());
    }

    std::map<std::pair<Unit, int>, int> kept_; // the strokes of their fighter since then
};

class BattleRecordTest : public testing::Test {
protected:
    // The files member already exists when this body runs, so the records come from
    // package/assets.
    BattleRecordTest() { theAtt.Reload(true, false, false); }

    // Makes three fighters in slots 0, 2 and 4. The extra attack is added after the statistics are
    // taken from the record, because that assignment would overwrite it.
    static peers::Team keepers(int attack) {
        peers::Team team;
        team.formation = record<FormationIntensifyAttribute>("雁灯");
        for (const uint8_t slot : {0, 2, 4}) {
            peers::Fighter fighter;
            const auto* buddy = record<BuddyAttribute>(slot == 2 ? "阿灯" : "石敢当");
            fighter.kind = QVBattlePlayer::kBuddy;
            fighter.record = buddy;
            fighter.statistics = buddy->BD;
            fighter.statistics.Add(BattleData_PhysicDamage, {attack, 0});
            fighter.slot = slot;
            team.fighters.push_back(fighter);
        }
        return team;
    }
    static peers::Team fiends() {
        const _GUID beast = record<BattleNpcAttribute>("夜叫狐")->Guid;
        const _GUID lord = record<BattleNpcAttribute>("坡上老狐")->Guid;
        // An empty GUID leaves its slot free: beasts stand in 0, 2, 6 and 8, the lord in 4.
        return peers::monsters(
            std::array{beast, _GUID{}, beast, _GUID{}, lord, _GUID{}, beast, _GUID{}, beast});
    }
    static BattleRecord::Place at(uint8_t side, uint8_t slot, int16_t speed = 100) {
        BattleRecord::Place place;
        place.side = side;
        place.slot = slot;
        place.speed = speed;
        place.life = place.maximumLife = 100;
        return place;
    }

    DataFiles files{"package/assets"};
};

TEST_F(BattleRecordTest, TheReplayHasTheResultOfTheServer) {
    int won = 0, wonByTheStrong = 0;
    for (uint32_t seed = 0; seed < 60; ++seed) {
        const peers::Battle battle = peers::fight("battle-weidu.scene", keepers(0), fiends(), seed);
        SilentBattle shown, again;
        ASSERT_TRUE(shown.read(battle.record.bytes()));
        EXPECT_GT(shown.playToEnd(), 50);
        EXPECT_EQ(shown.get_Side(1).livingCount == 0, battle.won) << StandingOf(shown);
        EXPECT_EQ(shown.PlayOneAction(), -1);
        ASSERT_TRUE(again.read(battle.record.bytes()));
        again.playToEnd();
        EXPECT_EQ(StandingOf(again), StandingOf(shown));
        won += battle.won;
        wonByTheStrong += peers::fight("", keepers(3000), fiends(), seed).won;
    }
    // There are 60 fights of each kind, so this can hold only if the ordinary keepers win fewer
    // than 50 of theirs.
    EXPECT_GT(wonByTheStrong, won + 10);
}

TEST_F(BattleRecordTest, AttackersStrikeOneAfterTheOtherBesideTheirTargets) {
    Blows blows;
    for (uint32_t seed = 0; seed < 30; ++seed) {
        ASSERT_TRUE(blows.read(peers::fight("", keepers(0), fiends(), seed).record.bytes()));
        blows.count();
    }
    // The shares below need enough blows to mean something: of 300, more than 270 must be beside
    // the target and more than 240 alone.
    EXPECT_GT(blows.all, 200);
    EXPECT_GE(blows.fewestSteps, 5) << "the last blow has not landed";
    EXPECT_GT(blows.beside, blows.all * 9 / 10);
    EXPECT_GT(blows.alone, blows.all * 4 / 5);
}

TEST_F(BattleRecordTest, StatesOfOneKindDoNotAddUp) {
    const _GUID frog = record<BattleNpcAttribute>("合唱蛙")->Guid;
    const peers::Team choir = peers::monsters(std::array{frog, frog, frog});
    peers::Team team = keepers(0);
    for (peers::Fighter& fighter : team.fighters)
        fighter.statistics.Add(BattleData_MaxLife, {100'000, 0}); // to hear many songs
    States states;
    for (uint32_t seed = 0; seed < 10; ++seed) {
        ASSERT_TRUE(states.read(peers::fight("", team, choir, seed).record.bytes()));
        states.count();
    }
    EXPECT_GT(states.all, 10);
    EXPECT_EQ(states.twice, 0);
    ASSERT_FALSE(states.turns.empty());
    // The set is sorted, so its first element is the shortest stay, two strokes of the fighter.
    // The check above is needed because an empty set has no first element.
    EXPECT_EQ(*states.turns.begin(), 2) << "some were renewed";
}

TEST_F(BattleRecordTest, ArmourAgainstMagicStopsOnlyMagicians) {
    // The attackers get 1000 of both kinds of damage, so their record alone decides which armour
    // helps. The target needs its large life to survive: if it fell in both fights, the lives left
    // could not differ.
    const auto lifeAgainst = [](const char* attacker, BattleDataClassify armour) {
        peers::Team attackers = keepers(1000), target = keepers(0);
        for (peers::Fighter& fighter : attackers.fighters) {
            fighter.record = record<BuddyAttribute>(attacker);
            fighter.statistics.Add(BattleData_MagicDamage, {1000, 0});
        }
        target.fighters.resize(1);
        target.fighters[0].statistics.Add(BattleData_MaxLife, {100'000, 0});
        target.fighters[0].statistics.Add(armour, {10'000, 0});
        return peers::fight("", attackers, target, 0).livesLeft[0];
    };
    for (const auto& [attacker, stopped, useless] :
         {std::tuple("狐娘子", BattleData_MagicDefence, BattleData_PhysicDefence),
          std::tuple("石敢当", BattleData_PhysicDefence, BattleData_MagicDefence)})
        EXPECT_GT(lifeAgainst(attacker, stopped), lifeAgainst(attacker, useless) + 1000)
            << attacker;
}

TEST_F(BattleRecordTest, DamagedRecordsEnd) {
    const std::vector<uint8_t> whole = peers::fight("a", keepers(0), fiends(), 1).record.bytes();
    const auto play = [&](const std::vector<uint8_t>& bytes) {
        SilentBattle battle;
        if (!battle.read(bytes)) return false;
        // The bound is one action for each byte and one more. A negative result would become a
        // huge number in the conversion and fail too.
        EXPECT_LE(size_t(battle.playToEnd()), bytes.size() + 1);
        return true;
    };
    size_t readable = 0;
    for (size_t length = 0; length < whole.size(); length += length < 200 ? 1 : 97)
        readable += play({whole.begin(), whole.begin() + ptrdiff_t(length)});
    EXPECT_GT(readable, 0u);
    std::mt19937 random(7);
    for (int i = 0; i < 300; ++i) {
        std::vector<uint8_t> damaged = whole;
        // Odd rounds damage the first 150 bytes and even ones any part of the record, so the
        // beginning is hit often. Whether the record is still readable is not compared, as a
        // changed byte may be valid; play checks that the replay ends.
        for (int hole = 0; hole < 3; ++hole)
            damaged[random() % (i % 2 ? 150 : damaged.size())] = uint8_t(random());
        play(damaged);
    }
}

TEST_F(BattleRecordTest, RefusesInvalidFighters) {
    const uint32_t imp = record<BattleNpcAttribute>("提灯小鬼")->ID;
    // Sides are 0 and 1 and slots 0 to 9. The first case uses the highest valid place, and the
    // next two go one beyond a limit.
    const struct {
        const char* what;
        std::vector<std::pair<uint32_t, BattleRecord::Place>> fighters;
        bool valid;
    } cases[] = {
        {"two in their slots", {{imp, at(0, 0)}, {imp, at(1, 9)}}, true},
        {"a third side", {{imp, at(2, 0)}}, false},
        {"an eleventh slot", {{imp, at(0, 10)}}, false},
        {"two in one slot", {{imp, at(0, 3)}, {imp, at(0, 3)}}, false},
        {"an unknown record", {{999999, at(0, 0)}}, false},
    };
    for (const auto& [what, fighters, valid] : cases) {
        BattleRecord battle("a", 0, 0);
        for (const auto& [id, place] : fighters) battle.monster(id, place);
        battle.add(QVBattlePlayer::kEnd); // also ends the list
        Told told;
        EXPECT_EQ(told.read(battle.bytes()), valid) << what;
        if (valid) EXPECT_EQ(told.PlayOneAction(), -1);
    }
}

TEST_F(BattleRecordTest, StoredLivesAreUsedInTheNextFight) {
    const _GUID imp = record<BattleNpcAttribute>("提灯小鬼")->Guid;
    // Slot 3 has a GUID for which there is no record, and the remaining slots are empty, so two
    // fighters are made.
    const auto side = QVFormation::make(std::array<_GUID, 10>{imp, {}, imp, _GUID{7}});
    EXPECT_EQ(side->livingCount, 2);
    QVFormation::Lifes lifes;
    side->SaveLifes(lifes);
    // Slot 0 gets a life by hand, while slot 2 keeps what SaveLifes wrote and loses its fighter in
    // LoadLifes.
    lifes[0] = 30;
    side->LoadLifes(lifes);
    EXPECT_EQ(side->livingCount, 1);
    EXPECT_EQ(side->slots[0].life, 30);
    EXPECT_FALSE(side->slots[2].unit) << "had no life left";
}

TEST_F(BattleRecordTest, ReportsEachAttackWithItsHits) {
    using Player = QVBattlePlayer;
    const uint32_t bonus = record<FormationIntensifyAttribute>("雁灯")->ID;
    uint32_t skill = record<SkillAttribute>("裂地灯斩")->ID;
    uint32_t imp = record<BattleNpcAttribute>("提灯小鬼")->ID;
    // The top bit of this byte marks a critical hit and the lower bits name the fighter: 0x81 is a
    // critical hit on fighter 1.
    uint8_t zero = 0, one = 1, criticalOne = 0x81;
    int32_t life = 60, amount = 40, healed = -30, none = 0;

    BattleRecord battle("a", bonus, 0);
    battle.player(1, 3, "无名", at(0, 4));
    battle.monster(imp, at(1, 4));
    battle.endOfFighters();
    battle.add(Player::kAttack, zero, one);
    // The first number is the life that remains, 60, and the second the 40 that were taken.
    // Healing is a negative amount.
    battle.add(Player::kHit, criticalOne, zigzag(life, amount));
    battle.add(Player::kAttack, one, zero);
    battle.add(Player::kHit, zero, zigzag(life, healed));
    battle.add(Player::kStep);
    battle.add(Player::kSkill, zero, one, varint(skill));
    battle.add(Player::kStep);
    battle.add(Player::kHit, one, zigzag(none, life));
    battle.add(Player::kDeath, one);
    // The same fighter dies a second time, and its side must still have 0 living fighters, not -1.
    battle.add(Player::kDeath, one);

    Told told;
    ASSERT_TRUE(told.read(battle.bytes()));
    told.playToEnd();
    // Both fighters have speed 100: the step brings bar 1 to 100 but bar 0 to 70. The second
    // attack is recorded before that step and reported after it.
    EXPECT_THAT(told.lines,
                ElementsAre("lives 1 -1", "bar 0=0", "bar 1=0", "attack 0>1 1:40!", "bar 0=70",
                            "bar 1=100", // a fighter of the player's team is slow
                            "bar 0=2500", "attack 1>0 0:-30", "lives 1 -1", "lives 1 -1", "end"));
    EXPECT_EQ(told.get_Side(1).livingCount, 0);
}

} // namespace
