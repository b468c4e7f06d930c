/*
 * Builds heroes in the server's world as players of a certain level would have them, and takes
 * their teams and power for the balance tools. Prepare makes one hero whose improvements follow
 * from level and care. FollowStory goes through the story quests and records the team at each
 * quest to kill monsters, while PrepareBeginners makes teams with little more than the early
 * quests give. All three start with NewHero, change the hero through the world's features and read
 * the state reached so far with TeamOf. The heroes stay in the world, which grows with each call.
 */
#include "tools/balance/heroes.h"

#include "Classes/att/mission_purposes.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/home_souls_rules.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/foods.h"
#include "server/features/formations.h"
#include "server/features/home.h"
#include "server/features/powers.h"
#include "server/features/residents.h"
#include "server/features/wallets.h"
#include "server/records.h"

#include <algorithm>
#include <set>

using namespace Hollowmere;

namespace peers {

namespace {

/** A kind of improvement: the hero's level at which it begins, and the level at which it is
 *  complete. */
struct Growth {
    int begins, ends, most;
    // Grows evenly from 0 at begins to most at ends, and drops the fraction. kGems at level 60
    // gives 9 * 29 / 69 = 3.78, so grade 3.
    int at(double level) const {
        return int(most * std::clamp((level - begins) / (ends - begins), 0.0, 1.0));
    }
};
constexpr Growth kSkySouls{7, 75, 32}, kEarthSouls{17, 79, 64}, kLifeSouls{24, 95, 50},
    kMagicSteps{28, 90, 29}, kGems{31, 100, 9}, kElixirs{6, 85, 8};
constexpr int kFirstRankLevel = 10, kLastBeginnerLevel = 14;
constexpr int kCompanionLevels[] = {3, 6, 10}; // of the hero, when the quests ask for companions
constexpr int kErrandLevel = 14;               // when an errand asks for a further one
// The index is the rank: level 45 lies between 40 and 51 and gives rank 5.
constexpr int kRankLevels[] = {0, 11, 16, 22, 30, 40, 51, 64, 79, 95}; // for a thorough player

/** The quests raise the first rank. */
int FirstRankAt(int level) {
    return level >= kFirstRankLevel;
}

int RankAt(double level) {
    int rank = 0;
    while (rank + 1 < int(std::size(kRankLevels)) && level >= kRankLevels[rank + 1]) ++rank;
    return level < kFirstRankLevel ? 0 : rank;
}

/** Companions that cost no ingots, the best first. */
std::vector<const BuddyAttribute*> WhoComes(int level, int rank) {
    std::vector<const BuddyAttribute*> all;
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records()) {
        // A quest counts as done only above the level it requires, not yet at that level.
        const auto isDone = [level](uint32_t mission) {
            return int(theAtt.Find<MissionAttribute>(mission)->RequireMinLevel) < level;
        };
        if (buddy->ShowType == 0 && !buddy->Vip && !buddy->NeedItem &&
            int(buddy->Quality) <= rank && std::ranges::all_of(buddy->CompleteMission, isDone))
            all.push_back(buddy.get());
    }
    // Sorts by quality and then by cost, both falling; equal ones keep the order of the table.
    std::ranges::stable_sort(all, std::greater(), [](const auto* buddy) {
        return std::pair(buddy->Quality, buddy->Cost);
    });
    return all;
}

Hero& NewHero(World& world, int profession, int level) {
    Hero& hero = *world.addHero("守灯人" + std::to_string(world.heroes().size()));
    hero.profession = uint8_t(profession);
    hero.sex = Sexuality_Female;
    for (const auto& [name, feature] : world.features()) feature->born(hero);
    hero.setLevel(level);
    return hero;
}

/** Beginners take the one who costs nothing first. */
std::vector<const BuddyAttribute*> WhoComesFirst(int level) {
    // Even a hero of level 3 chooses as if at level 6, so companions whose quests require up to
    // level 5 are included. Reversing the list puts the lowest quality and cost first.
    std::vector<const BuddyAttribute*> all =
        WhoComes(std::max(level, kCompanionLevels[1]), FirstRankAt(level));
    std::ranges::reverse(all);
    return all;
}

/** Hires companions in that order, and places them in the first formation. */
void Hire(World& world, Hero& hero, const std::vector<const BuddyAttribute*>& order, size_t most) {
    // A reference, so its size follows each hire. The limit is a total: a hero who already has
    // that many companions hires nobody.
    const std::vector<Companion>& hired = world.get<Companions>().hired(hero);
    for (const BuddyAttribute* buddy : order) {
        if (hired.size() >= most) break;
        if (uint32_t(hero.value(Value_BuddyRank)) < buddy->Quality)
            hero.setValue(Value_BuddyRank, int32_t(buddy->Quality));
        world.get<Companions>().hire(hero, *buddy);
    }
    const auto* formation = theAtt.Find<FormationIntensifyAttribute>(
        findTemplate(hero.profession, hero.sex)->Formats.front());
    world.get<Formations>().lineUp(hero, *formation);
}

void Forge(Goods& goods, uint32_t steps) {
    // This is a copy, so it has to be set again for the change to count.
    GoodsDetails details = goods.details();
    details.Forge = steps;
    goods.setDetails(details);
}

/** The first quests and the first leader give a few pieces to wear. A quest asks for the first
 *  step of forging on the weapon; from level 10 on, all players have gone further. */
void EquipAsQuestsAsk(World& world, Hero& hero) {
    const uint32_t forged = hero.level() < 10 ? 1 : 8;
    Wallet& worn = *world.get<Wallets>().find(hero, 0, Wallet_Worn);
    for (const char* name : {"竹斗笠", "竹夜履"}) {
        const auto* item = record<ItemAttribute>(name);
        worn.slots[size_t(item->Slot)] = Goods(*item);
    }
    Forge(worn.slots[EquipSlot_FirstOrdinary], forged);
}

void ArmCompanions(World& world, Hero& hero) {
    // Unit 0 is the hero; the companions follow from 1 in the order of the hired list.
    size_t unit = 0;
    for (const Companion& companion : world.get<Companions>().hired(hero))
        world.get<Residents>().dress(hero, ++unit, companion.record()->Profession, 0);
}

/** Wears or forges what the quest asks for. */
void Equip(World& world, Hero& hero, const MissionPurpose_EquipmentForge& wish) {
    const size_t unit = wish.Buddy ? 1 : 0;
    const Companion* companion = world.get<Companions>().find(hero, unit);
    const int32_t profession =
        companion ? companion->record()->Profession : int32_t(hero.profession);
    Wallet& worn = *world.get<Wallets>().find(hero, unit, Wallet_Worn);
    Goods& piece = worn.slots[size_t(wish.Slot)];
    if (!piece) {
        // Only the wanted slot may change, so the other pieces are kept aside while dress works on
        // the whole unit, and are put back afterwards.
        const std::vector<Goods> others = worn.slots;
        world.get<Residents>().dress(hero, unit, profession, 0);
        for (size_t slot = 0; slot < others.size(); ++slot)
            if (slot != size_t(wish.Slot)) worn.slots[slot] = others[slot];
    }
    if (wish.Count) Forge(piece, uint32_t(wish.Count));
}

/** Wears the pieces among the rewards of the quest. */
void WearAwards(World& world, Hero& hero, const MissionAttribute& quest) {
    Wallet& worn = *world.get<Wallets>().find(hero, 0, Wallet_Worn);
    for (const auto& [guid, count] : quest.AwardItems) {
        const auto* item = theAtt.Find<ItemAttribute>(guid);
        // A reward need not be an item, and a slot that is already filled keeps its piece.
        if (item && ItemAttribute::isEquipment(item) && !worn.slots[size_t(item->Slot)])
            worn.slots[size_t(item->Slot)] = Goods(*item);
    }
}

/** The level of a hero or companion who has gained that much experience since the given one. */
int LevelAfter(int64_t experience, int since = 1) {
    // The Exp of a level is the price of leaving it. If levels 1 and 2 cost 100 and 200, then 250
    // points lead to level 2 with 150 left over. The last level of the table is the limit.
    auto level = size_t(since);
    while (level + 1 < theAtt.HeroLevels.size() && experience >= theAtt.HeroLevels[level].Exp)
        experience -= theAtt.HeroLevels[level++].Exp;
    return int(level);
}

// The reverse of LevelAfter: adds the prices from level up to, but not including, later. It gives
// 0 if later isn't higher.
int64_t ExperienceBetween(int level, int later) {
    int64_t sum = 0;
    for (; level < later; ++level) sum += theAtt.HeroLevels[size_t(level)].Exp;
    return sum;
}

/** Companions gain experience only since they came. */
void LetLearn(World& world, Hero& hero) {
    // Pairs companions and the levels at which they came by their order. That works for three at
    // most, and only if the hero has reached those levels; PrepareBeginners keeps to both.
    const int* came = kCompanionLevels;
    for (Companion& companion : world.get<Companions>().hired(hero))
        companion.level =
            LevelAfter(ExperienceBetween(*came++, hero.level()), companion.record()->Level);
}

PreparedTeam TeamOf(World& world, const Hero& hero) {
    return {world.get<Fights>().teamOf(hero), world.get<Powers>().of(hero)};
}

class Preparation {
public:
    Preparation(World& world, Hero& hero, int care) : world_(world), hero_(hero), care_(care) {}

    // The order matters: hiring uses the rank, and the companions must have come before the units
    // are equipped, with the hero as unit 0.
    void run() {
        // Careless players improve everything some levels later.
        const double share = 0.4 + 0.06 * care_, reached = hero_.level() * share;
        // At level 12 with care 5 the reached level is only 8.4, but the quests have already given
        // rank 1.
        const int rank = std::max(RankAt(reached), FirstRankAt(hero_.level()));
        hero_.setValue(Value_BuddyRank, rank);
        hire(reached, rank);
        for (size_t unit = 0; unit <= hired().size(); ++unit) equip(unit, reached);
        HomeState& home = world_.get<Home>().of(hero_);
        // Sets one bit for each sky soul, from the lowest up; for all 32 the shift needs 64 bits.
        // The lower bits go to SkySoulBit and the rest to SkySoul2Bit: 16 souls with a first part
        // of 10 give 1023 and 63.
        const uint64_t points = (uint64_t(1) << kSkySouls.at(reached)) - 1;
        const int first = FirstSkySoulPoints();
        home.Souls.SkySoulBit = points & ((uint64_t(1) << first) - 1);
        home.Souls.SkySoul2Bit = points >> first;
        home.Souls.EarthSoulLevel = uint32_t(kEarthSouls.at(reached));
    }

private:
    std::vector<Companion>& hired() { return world_.get<Companions>().hired(hero_); }

    void hire(double reached, int rank) {
        size_t asked = size_t(std::ranges::count_if(
            kCompanionLevels, [this](int level) { return hero_.level() >= level; }));
        if (care_ >= kCareful && hero_.level() >= kErrandLevel) ++asked;
        // Level 20 with care 5 gives 1 + 100 / 60 = 2, but the quests have asked for 3 by then, so
        // it is 3. clamp needs a lower bound of at most 4, which asked can't exceed. Before the
        // first quest for a companion nobody is hired.
        const size_t most =
            asked ? std::clamp<size_t>(1 + size_t(hero_.level() * care_) / 60, asked, 4) : 0;
        Hire(world_, hero_, WhoComes(hero_.level(), rank), most);
        for (Companion& companion : hired()) companion.level = std::max(1, int(reached));
    }

    void equip(size_t unit, double reached) {
        const Companion* companion = world_.get<Companions>().find(hero_, unit);
        const int32_t profession =
            companion ? companion->record()->Profession : int32_t(hero_.profession);
        const double own = unit ? reached * 0.85 : reached; // companions are improved later
        // This comes first, because the gems below go into the pieces it puts on.
        world_.get<Residents>().dress(hero_, unit, profession, uint32_t(own));
        Wallet& worn = *world_.get<Wallets>().find(hero_, unit, Wallet_Worn);
        for (size_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
            inlay(worn.slots[slot], kGems.at(own));
        if (const int steps = kMagicSteps.at(own))
            for (size_t slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastMagic; ++slot)
                worn.slots[slot] = magic(slot, steps);
        const auto who = *world_.get<Companions>().identify(hero_, unit);
        EatenFoods& eaten = world_.get<Foods>().eatenBy(hero_, who);
        // Higher levels open more elixirs, while care decides how many of each are eaten: care 8
        // gives 2 for each of the four kinds.
        for (int food = 0; food < kElixirs.at(own); ++food)
            for (const auto kind :
                 {Foods_Strenth, Foods_Dexterity, Foods_Intelligence, Foods_MaxLife})
                eaten.setEatCount(kind, unsigned(food), care_ / 3);
        LifeSoulsOf(world_.get<Home>().of(hero_).LifeSouls, who).Level =
            uint32_t(kLifeSouls.at(own));
    }

    /** Fills the holes with different gems. */
    static void inlay(Goods& goods, int grade) {
        constexpr int kKinds = 5;
        if (!goods || grade == 0) return;
        GoodsDetails details = goods.details();
        // Starts an empty list, so earlier gems are not kept. A piece with three holes takes kinds
        // 1, 2 and 3, all of the same grade.
        details.Gems.emplace();
        for (int kind = 1; kind <= std::min<int>(kKinds, goods.item()->InlaySlotCount); ++kind)
            for (const auto& gem : theAtt.List<ItemAttribute>().Records())
                if (gem->GemClassify == kind && int(gem->Level) == grade)
                    details.Gems->push_back(gem->Guid);
        goods.setDetails(details);
    }

    // Takes the last item in the table for that slot whose rank isn't above that of the steps, so
    // the order of the table decides. With 14 steps the rank is 14 / 6 = 2, and a ForgeLev of up
    // to 17 fits. At least one item has to fit, as best is then copied.
    static Goods magic(size_t slot, int steps) {
        constexpr int kStepsOfRank = 6;
        const ItemAttribute* best = nullptr;
        for (const auto& item : theAtt.List<ItemAttribute>().Records())
            if (size_t(item->Slot) == slot &&
                int(item->ForgeLev) / kStepsOfRank <= steps / kStepsOfRank)
                best = item.get();
        Goods goods(*best);
        GoodsDetails details = goods.details();
        details.Forge = uint32_t(steps);
        goods.setDetails(details);
        return goods;
    }

    World& world_;
    Hero& hero_;
    const int care_;
};

} // namespace

} // namespace peers

PreparedTeam Prepare(peers::World& world, int profession, int level, int care) {
    peers::Hero& hero = peers::NewHero(world, profession, level);
    peers::Preparation(world, hero, care).run();
    return peers::TeamOf(world, hero);
}

std::vector<QuestFight> FollowStory(peers::World& world, int profession, int lastLevel) {
    std::vector<const MissionAttribute*> story;
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        if (quest->TaskClassify == 0 && int(quest->RequireMinLevel) <= lastLevel)
            story.push_back(quest.get());
    peers::Hero& hero = peers::NewHero(world, profession, 1);
    std::vector<peers::Companion>& hired = world.get<peers::Companions>().hired(hero);
    std::vector<int64_t> before; // the experience of the hero when each companion came
    std::vector<QuestFight> fights;
    std::set<uint32_t> done;
    int64_t experience = 0;
    while (done.size() < story.size()) {
        const auto isNext = [&](const MissionAttribute* quest) {
            return !done.count(quest->ID) &&
                   std::ranges::all_of(quest->PreQuest,
                                       [&](uint32_t before) { return done.count(before); });
        };
        // Takes the first quest in table order whose predecessors are all done. If none can
        // follow, for example because a predecessor isn't part of the story, the walk ends with
        // the fights found so far.
        const auto next = std::ranges::find_if(story, isNext);
        if (next == story.end()) break;
        const MissionAttribute& quest = **next;
        done.insert(quest.ID);
        // The level follows from the experience before this quest's award, but is at least what
        // the quest requires.
        hero.setLevel(std::max(int(quest.RequireMinLevel), peers::LevelAfter(experience)));
        experience += quest.AwardExp;
        const MissionPurpose* purpose = quest.Purpose.get();
        if (const auto* hire = dynamic_cast<const MissionPurpose_HireBuddy*>(purpose))
            peers::Hire(world, hero, peers::WhoComesFirst(hero.level()), size_t(hire->Count));
        // Only new companions get the present sum as their start; older entries stay. One who came
        // at 500 has gained 300 when the sum is 800.
        before.resize(hired.size(), experience);
        for (size_t i = 0; i < hired.size(); ++i)
            hired[i].level = peers::LevelAfter(experience - before[i], hired[i].record()->Level);
        if (const auto* wish = dynamic_cast<const MissionPurpose_EquipmentForge*>(purpose))
            peers::Equip(world, hero, *wish);
        else if (dynamic_cast<const MissionPurpose_KillMonster*>(purpose))
            fights.push_back({&quest, hero.level(), peers::TeamOf(world, hero)});
        // Rewards are put on after the fight is recorded, so they count from the next quest on.
        peers::WearAwards(world, hero, quest);
    }
    return fights;
}

// Levels 3 to 14 with 0 to 3 companions, as far as the level allows, make 38 cases. With three
// professions and two teams each, before and after the companions are armed, that gives 228 teams.
std::vector<PreparedTeam> PrepareBeginners(peers::World& world) {
    std::vector<PreparedTeam> teams;
    for (int level = peers::kCompanionLevels[0]; level <= peers::kLastBeginnerLevel; ++level)
        for (size_t companions = 0; companions <= std::size(peers::kCompanionLevels); ++companions)
            for (const int profession : {1, 2, 3}) {
                if (companions && level < peers::kCompanionLevels[companions - 1]) continue;
                peers::Hero& hero = peers::NewHero(world, profession, level);
                peers::Hire(world, hero, peers::WhoComesFirst(level), companions);
                peers::LetLearn(world, hero);
                peers::EquipAsQuestsAsk(world, hero);
                teams.push_back(peers::TeamOf(world, hero));
                peers::ArmCompanions(world, hero);
                teams.push_back(peers::TeamOf(world, hero));
            }
    return teams;
}
