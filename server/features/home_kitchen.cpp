/*
 * Turns recipes into dishes and lets heroes carry off food from each other's kitchens. Actions at
 * home arrive through actAtHome, while a raid and a look into a friend's kitchen are requests of
 * their own. A raid names its victim by position in the stored targets, which drawTargets fills
 * and nextDay clears. Raids by players and the raids by residents that tick starts share lootOf,
 * fightBetween and plunder. Two timers of the owner decide whether a kitchen is closed.
 */
#include "Classes/att/item_sets.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/rules/timers_kinds.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/fights.h"
#include "server/features/friends.h"
#include "server/features/home.h"
#include "server/features/timers.h"
#include "server/features/tips.h"

#include <algorithm>
#include <cstdlib>
#include <map>

using namespace Hollowmere;

namespace peers {

namespace {

// In seconds, like world.now() and the lengths given to the timers.
constexpr int32_t kHour = 60 * 60;

/** Cooking, and raids on the kitchens of other heroes. */
class HomeKitchens : public Feature, public HomeActivity {
public:
    explicit HomeKitchens(World& theWorld) : Feature(theWorld) {
        answer(Request::RobKitchen, &HomeKitchens::raid);
        answer(Request::FriendKitchen, &HomeKitchens::lookInto);
    }

private:
    // The targets are kept as unit numbers and looked up with findHero at each use, so no pointer
    // to a hero is stored.
    struct State {
        std::vector<uint32_t> targets; // units of the targets
        // Zero means that no time has been drawn yet; tick then sets one without a raid.
        uint64_t nextRaid = 0;         // when a resident will raid the hero's kitchen
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "targets", targets);
            keep(node, load, "nextRaid", nextRaid);
        }
    };

    Home& home() const { return world.get<Home>(); }

    bool actAtHome(Hero& hero, HomeFuncEvent what, int32_t how) override {
        if (what == Home_Cook || what == Home_CookDirectly)
            cook(hero, uint32_t(how), what == Home_CookDirectly);
        else if (what == Home_RaidTargets)
            showTargets(hero, how > 0);
        else if (what == Home_AvoidRaids)
            avoidRaids(hero);
        else
            return false;
        return true;
    }

    /** Uses up the recipe and its materials, or ingots instead of the materials. */
    void cook(Hero& hero, uint32_t id, bool directly) {
        const HomeState& state = home().of(hero);
        const auto* recipe = theAtt.Find<RecipeAttribute>(id);
        // An unknown id, or a recipe without a dish, is dropped without an answer.
        if (!recipe || !recipe->Food) return;
        if (!state.GetHomeFuncData(HomeFunc_Cooking)) return hero.refuse("功能尚未开放");
        Award dish;
        // The recipe goes into the same award with a count of -1, so the dish and its price are
        // settled by one call of give.
        dish.add(recipe->Food.get()).add(theAtt.Find<ItemAttribute>(recipe->guidRecipe), -1);
        if (directly) {
            const VipCapability* vip = hero.vip();
            if (!vip || !vip->DirectCooking) return hero.refuse("你的VIP等级不足");
            // Level is cast before the minus sign is applied, so the price is negative even if
            // Level is unsigned.
            dish.add(Money_Ingots, -int32_t(recipe->Food->Level) * HomeKitchen::kDishPrice);
        } else if (!state.Kitchen.HasMaterials(*recipe)) {
            return hero.refuse("食材不足");
        }
        // The materials are taken only after this has succeeded, so a dish that can't be given
        // costs no food.
        if (!world.get<Awards>().give(hero, dish)) return;
        // The order must be that of FoodMaterialClassify, because the loop casts the index to it.
        const uint32_t used[] = {recipe->water, recipe->rice, recipe->veg, recipe->fish,
                                 recipe->meat};
        for (int i = 0; i < Food_Count && !directly; ++i)
            if (used[i]) home().addFood(hero, FoodMaterialClassify(i), -int32_t(used[i]));
        world.get<Activities>().count(hero, Activity::Cook);
    }

    // Raids

    /** The material that the kitchen has most of, except water, which everybody has. */
    struct Loot {
        FoodMaterialClassify material;
        int32_t amount;
    };
    // The loot is a tenth of the largest stock: 1500 give 150, 2500 give 200 because of the limit,
    // and 9 give nothing. Of equal stocks the first one counts.
    Loot lootOf(const Hero& owner) const {
        // The limit also keeps the amount within the uint8_t that the packets use for it.
        constexpr int32_t kShare = 10, kMost = 200;
        const auto& food = home().of(owner).Kitchen.Materials;
        const auto most = std::max_element(food.begin() + Food_Rice, food.end());
        // The distance is taken from the beginning and not from Food_Rice, so it is the number of
        // the material itself.
        return {FoodMaterialClassify(most - food.begin()),
                std::min(int32_t(*most) / kShare, kMost)};
    }
    /** Fills the kitchen of a hero without a player. */
    void stockUp(const Hero& owner) {
        if (home().isLivedIn(owner)) return;
        auto& food = home().of(owner).Kitchen.Materials;
        // The stock is set and not added to, so a second call at the same level changes nothing.
        // At level 20, with a sum of unit and material of 6, it is 150 + 20 * (10 + 2) = 390. The
        // remainder makes residents of one level differ in what they have most of.
        for (size_t i = Food_Rice; i < food.size(); ++i)
            food[i] = 150 + uint32_t(owner.level()) * (10 + (owner.unitId + uint32_t(i)) % 4);
    }
    // Kitchen1 runs after a successful raid, Kitchen2 after the hero has paid for closing the
    // door. Either one is enough.
    bool isClosed(const Hero& owner) const {
        Timers& timers = world.get<Timers>();
        return timers.left(owner, TimePool_Kitchen1) || timers.left(owner, TimePool_Kitchen2);
    }

    /** The others with the nearest levels, in random order. The kitchens of residents fill again;
     *  a player whose kitchen is closed or empty may have left for good. */
    std::vector<Hero*> neighboursOf(const Hero& hero, bool onlyResidents) const {
        constexpr size_t kAlike = 16;
        std::vector<Hero*> others;
        for (const auto& other : world.heroes()) {
            const bool isPlayer = home().isLivedIn(*other);
            if (other.get() == &hero || (isPlayer && onlyResidents)) continue;
            // A resident is accepted even with a closed or empty kitchen, so callers have to test
            // for both themselves.
            if (!isPlayer || (!isClosed(*other) && lootOf(*other).amount))
                others.push_back(other.get());
        }
        // The unit number settles equal distances: for a hero of level 30, levels 28 and 32 are
        // equally near, and the lower unit comes first.
        std::ranges::sort(others, {}, [&hero](const Hero* other) {
            return std::pair(std::abs(other->level() - hero.level()), other->unitId);
        });
        // Without the minimum, a shorter list would be filled up with null pointers.
        others.resize(std::min(others.size(), kAlike));
        // Shuffled only after the cut, so chance changes the order but not who counts as near.
        std::ranges::shuffle(others, chance());
        return others;
    }

    void drawTargets(const Hero& hero) {
        constexpr size_t kTargets = 6;
        std::vector<Hero*> others = neighboursOf(hero, false);
        // A resident may already be among the nearest of all; the count keeps anyone from being
        // listed twice.
        for (Hero* resident : neighboursOf(hero, true)) // also if many players have the same level
            if (!std::ranges::count(others, resident)) others.push_back(resident);
        // The stable sort below keeps this random order among heroes with equal keys.
        std::ranges::shuffle(others, chance());
        // Open kitchens come first, and then different faces, so that the neighbours can be told
        // apart.
        std::map<uint8_t, int> seen;
        // Smaller pairs come first, and false is smaller than true. Open kitchens with looks 4, 4
        // and 7 get the numbers 0, 1 and 0, so both faces appear before the second 4. The keys are
        // worked out before sorting, because each use of the counter changes it.
        std::map<const Hero*, std::pair<bool, int>> order;
        for (const Hero* other : others) {
            if (!lootOf(*other).amount) stockUp(*other); // a new one
            const bool isOpen = !isClosed(*other) && lootOf(*other).amount;
            order[other] = {!isOpen, isOpen ? seen[other->look()]++ : 0};
        }
        std::ranges::stable_sort(others, {}, [&](const Hero* other) { return order[other]; });
        others.resize(std::min(others.size(), kTargets));
        of_[hero].targets.clear();
        for (const Hero* other : others) of_[hero].targets.push_back(other->unitId);
    }

    /** Each day brings other neighbours, and new food to their kitchens. */
    void nextDay(Hero& hero) override {
        // An empty list makes the next showTargets draw new targets without payment.
        of_[hero].targets.clear();
        stockUp(hero);
    }

    // With `others` the player pays for new targets; otherwise the stored ones are shown again
    // with their present state.
    void showTargets(Hero& hero, bool others) {
        if (others && !hero.pay(Money_Paper, HomeKitchen::kRefreshPrice)) return;
        if (others || of_[hero].targets.empty()) drawTargets(hero);
        Timers& timers = world.get<Timers>();
        NetPacket_KitchenRobUnitList list;
        for (const uint32_t unit : of_[hero].targets) {
            const Hero* owner = world.findHero(unit);
            if (!owner) continue;
            const Loot loot = lootOf(*owner);
            KitchenRobUnitInfo& row = list.targets.emplace_back();
            row.name = owner->name.c_str();
            row.level = owner->level();
            row.portrait = owner->look();
            // Food_Count, which is no material, stands for a kitchen with nothing to take.
            row.materialKind = loot.amount ? int32_t(loot.material) : int32_t(Food_Count);
            row.materialAmount = uint8_t(loot.amount);
            row.markA = timers.left(*owner, TimePool_Kitchen2) > 0;
            row.markB = timers.left(*owner, TimePool_Kitchen1) > 0;
        }
        hero.send(PacketId::KitchenRobUnitList, list);
    }

    void raid(Hero& hero, NetPacket_Int& request) {
        HomeState& state = home().of(hero);
        const auto& targets = of_[hero].targets;
        // The sign is tested before the conversion to size_t, which would turn a negative position
        // into a huge one.
        Hero* owner = request.value >= 0 && size_t(request.value) < targets.size()
                          ? world.findHero(targets[size_t(request.value)])
                          : nullptr;
        if (!owner) return showTargets(hero, false); // a new day has begun
        if (!state.GetHomeFuncData(HomeFunc_Raids)) return hero.refuse("此功能尚未开放");
        if (!state.Kitchen.RaidsLeft) return hero.refuse("今天的掠夺次数已经用完了");
        // Fixed before the fight, so the amount that is announced is also the amount that changes
        // hands.
        const Loot loot = lootOf(*owner);
        if (isClosed(*owner) || !loot.amount) {
            showTargets(hero, false); // the hero's list is older
            return hero.refuse(isClosed(*owner) ? "这家的门关着" : "这家什么也没有");
        }
        // Tested before the raid is counted, so a lack of room doesn't use up one of the day's
        // raids.
        if (!home().hasRoomFor(hero, loot.material)) return;
        // Counted before the fight, so a lost raid is used up too.
        home().tell(hero, Home_RaidsLeft, int32_t(--state.Kitchen.RaidsLeft));

        const Battle battle = fightBetween(hero, *owner);
        NetPacket_RobKitchenAward told;
        told.won = battle.won;
        told.goodsKind = uint8_t(loot.material);
        told.goodsCount = uint8_t(loot.amount);
        world.get<Fights>().show(hero, told, battle);
        if (battle.won) plunder(hero, *owner, loot);
        world.get<Activities>().count(hero, Activity::RaidKitchen);
        showTargets(hero, false);
    }

    // The battle is only returned: raid shows it to the player, while tick just looks at who won.
    Battle fightBetween(const Hero& raider, const Hero& owner) {
        constexpr char kGround[] = "battle-valley.scene";
        Fights& fights = world.get<Fights>();
        return fights.fightFor(raider, kGround, fights.teamOf(owner));
    }

    /** After a raid, the kitchen can't be raided for some time. */
    void plunder(Hero& raider, Hero& owner, const Loot& loot) {
        constexpr int32_t kPeace = 2 * kHour;
        // The loot is at most a tenth of the stock, so the owner's amount can't fall below zero.
        home().addFood(owner, loot.material, -loot.amount);
        home().addFood(raider, loot.material, loot.amount);
        world.get<Timers>().start(owner, TimePool_Kitchen1, kPeace);
        owner.send(PacketId::KitchenRobInfo,
                   NetPacket_IntIntString(loot.material, loot.amount, raider.name.c_str()));
        // This award is never given; it only supplies the text of the report. The sum needs the
        // foods in HomeValue to follow HomeValue_Water in the order of FoodMaterialClassify.
        const Award lost =
            Award().add(HomeValue(int(HomeValue_Water) + loot.material), loot.amount);
        world.get<Tips>().reportAway(owner, "恶食坊", raider.name + "抢走了" + lost.describe());
    }

    /** Now and then a resident raids the kitchen of a player. */
    void tick() override {
        constexpr uint64_t kShortest = 12, kVaries = 24; // hours between two raids
        const auto now = uint64_t(world.now());
        for (const auto& owner : world.heroes()) {
            if (!home().isLivedIn(*owner) || !home().of(*owner).GetHomeFuncData(HomeFunc_Raids))
                continue;
            uint64_t& next = of_[*owner].nextRaid;
            if (next > now) continue;
            const bool isDue = next > 0;
            // The next time is set before the conditions are tested, so a raid that fails or can't
            // take place isn't tried again at the next tick. A draw of 5 means 17 hours, or 61200
            // seconds.
            next = now + (kShortest + drawBelow(kVaries)) * uint64_t(kHour);
            world.noteChange();
            const Loot loot = lootOf(*owner);
            const auto residents = neighboursOf(*owner, true);
            // The fight stands last, so it is worked out only for an open kitchen with food. The
            // test for an empty list has to precede the access to the first resident, who is a
            // random one of the nearest.
            if (isDue && loot.amount && !residents.empty() && !isClosed(*owner) &&
                fightBetween(*residents[0], *owner).won)
                plunder(*residents[0], *owner, loot);
        }
    }

    /** Sends the state of a friend's kitchen: protection, remaining time, level and food. */
    void lookInto(Hero& hero, NetPacket_String& name) {
        const Hero* owner = world.findHero(name.text.c_str());
        if (!owner || !world.get<Society>().isFriend(hero, *owner))
            return hero.refuse("只能看好友的厨房");
        NetPacket_FriendKitchenInfo kitchen;
        // Only the protection that was paid for is reported, not the peace after a raid.
        kitchen.first = world.get<Timers>().left(*owner, TimePool_Kitchen2);
        kitchen.flag = kitchen.first > 0;
        kitchen.second = owner->level();
        kitchen.values = home().of(*owner).Kitchen.Materials;
        hero.send(PacketId::FriendKitchen, kitchen);
    }

    void avoidRaids(Hero& hero) {
        constexpr int32_t kClosed = 8 * kHour;
        Timers& timers = world.get<Timers>();
        // A closed door can't be paid for again until its time is over. The peace after a raid
        // doesn't prevent closing it.
        if (timers.left(hero, TimePool_Kitchen2)) return hero.refuse("厨房的门已经关上了");
        if (!hero.pay(Money_Paper, HomeKitchen::kClosePrice)) return;
        timers.start(hero, TimePool_Kitchen2, kClosed);
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_home_kitchen(World& world) {
    return std::make_unique<HomeKitchens>(world);
}

} // namespace peers
