/*
 * Runs the fields, the golden chicken, fishing and hunting of a hero's home. Requests check the
 * rules, take the price and change the farm, which belongs to the Home feature. Timers then ripen
 * the crops, finish the egg and empty the traps through timeIsUp. The chicken goes round from
 * hungry to hatching to a ready egg and back to hungry. The tick adds water and sends residents to
 * feed the chickens of heroes with a player, counting from two saved times.
 */
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/rules/timers_kinds.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/friends.h"
#include "server/features/home.h"
#include "server/features/timers.h"
#include "server/features/tips.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int32_t kMinute = 60, kHour = 60 * kMinute;

/** The best seeds take a night to grow. */
int32_t growthOf(uint32_t seed) {
    // The remainder is taken before the shift, so each step of quality doubles the time: remainder
    // 0 takes one hour, remainder 2 takes four.
    return kHour << seed % kSeedQualities;
}

/** The activities of a hero on its farm, and the changes by time. */
class HomeFarms : public Feature, public HomeActivity {
public:
    explicit HomeFarms(World& theWorld) : Feature(theWorld) {
        answer(Request::FeedChicken, &HomeFarms::feedAsked);
        answer(Request::Farmland, &HomeFarms::till);
    }

private:
    /** The times from which automatic changes are counted. */
    struct State {
        // A water time of 0 marks a hero whose times have not been set yet; the tick then fills in
        // both.
        uint64_t water = 0, visit = 0;
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "water", water);
            keep(node, load, "visit", visit);
        }
    };

    Home& home() const { return world.get<Home>(); }
    // The farm is part of the home's state and is saved with it; only the two times are kept in
    // this class.
    HomeFarm& farmOf(const Hero& hero) const { return home().of(hero).Farm; }

    // Fields

    void till(Hero& hero, NetPacket_HomeFarmland& request) {
        HomeFarm& farm = farmOf(hero);
        if (!home().of(hero).GetHomeFuncData(HomeFunc_Fields)) return hero.refuse("功能尚未开放");
        if (request.operation == Home_NewField) return buyField(hero);
        // Must come before the check of the field number, because here bit 0 of field means rice
        // and bit 0 of value asks for the dearer, certain refresh.
        if (request.operation == Home_RefreshSeed)
            return refreshSeed(hero, request.field & 1, request.value & 1);
        // plant and harvest use the number as an index without another check.
        if (request.field >= farm.Fields.size()) return hero.refuse("该块农田还未开垦");
        if (request.operation == Home_Plant) plant(hero, request.field, request.value);
        if (request.operation == Home_Harvest) harvest(hero, request.field, request.value);
    }

    void tellField(Hero& hero, HomeFuncEvent event, unsigned field, uint32_t value = 0) {
        hero.send(PacketId::Farmland, NetPacket_HomeFarmland(event, field, value));
    }

    void buyField(Hero& hero) {
        HomeFarm& farm = farmOf(hero);
        const int place = farm.GetExpandbleFieldIndex(), price = farm.GetExpandFieldCost();
        if (place < 0 || price == 0) return hero.refuse("你的农田已没有待开垦的土地了");
        if (!hero.pay(Money_Ingots, price)) return;
        // The place may be an existing entry or the one just past the end; only the latter makes
        // the list longer.
        if (size_t(place) == farm.Fields.size()) farm.Fields.emplace_back();
        farm.Fields[size_t(place)] = {FarmFieldUnit::kNoSeed, FarmFieldUnit::kEmpty};
        tellField(hero, Home_NewField, unsigned(place));
    }

    /** The success is random, or certain at a higher price. */
    void refreshSeed(Hero& hero, bool rice, bool vip) {
        HomeFarm& farm = farmOf(hero);
        // A reference, so the result below goes straight into the stored quality of the chosen
        // crop.
        uint32_t& quality = rice ? farm.RiceQuality : farm.VegetableQuality;
        const VipCapability* row = hero.vip();
        if (quality + 1 >= kSeedQualities) return hero.refuse("已经是最高品质了");
        if (vip && !(row && row->CropRefresh)) return hero.refuse("你的VIP等级不足");
        // The price is asked before the counter rises, and the counter rises even if the quality
        // does not.
        if (!hero.pay(Money_Ingots, farm.GetRefreshCost(vip))) return;
        ++(vip ? farm.VipSeedRefreshes : farm.SeedRefreshes);
        // The dearer way goes straight to the highest quality; the other gains one step at most.
        quality = vip ? kSeedQualities - 1 : quality + uint32_t(drawBelow(2));
        // Bit 0 says rice and bit 1 says that the dearer way was used, so 3 means both.
        tellField(hero, Home_RefreshSeed, unsigned(rice) | unsigned(vip) << 1, quality);
    }

    /** A refreshed seed grows into a better plant than the one that was paid for. */
    void plant(Hero& hero, unsigned place, uint32_t seed) {
        HomeFarm& farm = farmOf(hero);
        FarmFieldUnit& field = farm.Fields[place];
        if (seed >= theAtt.FarmPlantData.size()) return;
        if (field.State != FarmFieldUnit::kEmpty) return hero.refuse("该块农田中尚有作物");
        const PlantAttribute& row = theAtt.FarmPlantData[seed];
        // A row with a price in gold costs ingots, any other costs paper money. The price is that
        // of the requested seed, before the refreshed quality improves it.
        if (!hero.pay(row.Gold ? Money_Ingots : Money_Paper, row.Gold ? row.Gold : row.Money))
            return;
        const bool rice = CropOf(seed) == Food_Rice;
        // The refreshed quality is used up by this one planting, whether or not it improves the
        // seed.
        const uint32_t quality = std::exchange(rice ? farm.RiceQuality : farm.VegetableQuality, 0u);
        // Rice takes the first rows and vegetables the ones from kSeedQualities on. With a
        // refreshed quality of 2, rice seed 0 becomes 2, while a better seed that was paid for
        // stays as it is.
        seed = std::max(seed, quality + (rice ? 0 : kSeedQualities));
        field = {int32_t(seed), FarmFieldUnit::kGrowing};
        tellField(hero, Home_Plant, place, seed);
        // Each field has its own timer, numbered by its place; timeIsUp subtracts TimePool_Field1
        // to find the field again.
        world.get<Timers>().start(hero, TimePool_Field1 + int(place), growthOf(seed));
    }

    void harvest(Hero& hero, unsigned place, bool hurry) {
        FarmFieldUnit& field = farmOf(hero).Fields[place];
        // Hurrying only ripens the crop. The player needs a second request to bring it in.
        if (field.State == FarmFieldUnit::kGrowing) {
            Timers& timers = world.get<Timers>();
            const int timer = TimePool_Field1 + int(place);
            if (!hurry) return hero.refuse("作物尚未成熟");
            const int32_t left = timers.left(hero, timer);
            // With no time left the crop ripens without a payment.
            if (left && !hero.pay(Money_Ingots, HomeSpeedUpPrice(left))) return;
            timers.stop(hero, timer);
            return ripen(hero, place);
        }
        if (field.State != FarmFieldUnit::kRipe) return; // tapped twice before the answer
        const PlantAttribute* row = RowOrLast(theAtt.FarmPlantData, field.Index);
        const FoodMaterialClassify crop = CropOf(uint32_t(field.Index));
        // When the store is full the crop stays ripe on the field and can be harvested later.
        if (!row || !home().hasRoomFor(hero, crop)) return;
        // Only the state is reset. The index must keep the old seed, because knowsItsFarm takes it
        // as proof that something was planted.
        field.State = FarmFieldUnit::kEmpty;
        tellField(hero, Home_Harvest, place);
        home().addFood(hero, crop, row->Harvest);
        world.get<Activities>().count(hero, Activity::Harvest);
    }

    void ripen(Hero& hero, unsigned place) {
        // Reached from the timer and from a hurried harvest. A field that is not growing is left
        // alone, so a repeated call does no harm.
        HomeFarm& farm = farmOf(hero);
        if (place >= farm.Fields.size() || farm.Fields[place].State != FarmFieldUnit::kGrowing)
            return;
        farm.Fields[place].State = FarmFieldUnit::kRipe;
        tellField(hero, Home_Ripe, place);
    }

    void timeIsUp(Hero& hero, int timer) override {
        if (timer >= TimePool_Field1 && timer < TimePool_Field1 + int(HomeFarm::kMostFields)) {
            ripen(hero, unsigned(timer - TimePool_Field1));
        } else if (timer == TimePool_HuntingTraps) {
            // The tip stays until the next hunt removes it.
            world.get<Tips>().add(hero, "Hunt", "陷阱空了", "可以再去打猎了。");
        } else if (timer == TimePool_GoldenEgg) {
            setChicken(hero, HomeFarm::kEggReady);
        }
    }

    // The golden chicken

    void setChicken(Hero& hero, HomeFarm::Chicken state) {
        HomeFarm& farm = farmOf(hero);
        farm.ChickenState = state;
        // A new round starts with no feedings and no feeders, so the same neighbours may feed
        // again.
        if (state == HomeFarm::kHungry) {
            farm.FeedCount = 0;
            farm.Feeders.clear();
        }
        home().tell(hero, Home_ChickenState, state);
    }

    // The text of the request names the owner of the chicken, who may be the hero or a friend.
    void feedAsked(Hero& hero, NetPacket_String& request) {
        constexpr int32_t kThanks = 20; // paper money for each level
        Hero* owner = world.findHero(request.text.c_str());
        if (!owner) return hero.refuse("没有这个人");
        if (owner != &hero && !world.get<Society>().isFriend(hero, *owner))
            return hero.refuse("只能喂好友的金鸡");
        if (!home().of(*owner).GetHomeFuncData(HomeFunc_Farm)) return hero.refuse("功能尚未开放");
        HomeFarm& farm = farmOf(*owner);
        // The owner uses the same request to take a finished egg; friends are refused by the next
        // check until the chicken is hungry again.
        if (owner == &hero && farm.ChickenState == HomeFarm::kEggReady) return takeEgg(hero);
        if (farm.ChickenState != HomeFarm::kHungry) return hero.refuse("金蛋正在孵化中");
        if (farm.FeedCount >= HomeFarm::kFeedings) return hero.refuse("喂食次数已满");
        HomeFarm& own = farmOf(hero);
        // This list belongs to the one who feeds and names the chickens fed, while FeedCount
        // belongs to the owner's farm.
        if (own.HadFed(owner->name.c_str())) return hero.refuse("同一只鸡每天只能喂食一次");
        own.Fed.push_back(owner->name.c_str());
        // The -1 takes the place of the count and goes with the owner's name. A hero who feeds the
        // own chicken gets only the packet from feed.
        if (owner != &hero)
            hero.send(PacketId::FeedChicken, NetPacket_IntString(-1, owner->name.c_str()));
        feed(*owner, hero.name);
        // A hero of level 30 receives 600 paper money.
        hero.changeMoney(Money_Paper, kThanks * hero.level());
        world.get<Activities>().count(hero, Activity::FeedChicken);
    }

    // Shared by players and visiting residents. The checks, the thanks and the feeder's own list
    // are the caller's business.
    void feed(Hero& owner, const std::string& name) {
        HomeFarm& farm = farmOf(owner);
        farm.Feeders.push_back(name.c_str());
        owner.send(PacketId::FeedChicken,
                   NetPacket_IntString(int32_t(++farm.FeedCount), name.c_str()));
        // The count has already risen inside the packet above, so the feeding that reaches
        // kFeedings starts the hatching.
        if (farm.FeedCount < HomeFarm::kFeedings) return;
        setChicken(owner, HomeFarm::kHatching);
        const int32_t hours = home().of(owner).GetHomeFuncData(HomeFunc_ChickenCooldown);
        // Hatching lasts at least one hour, even if the function yields 0.
        world.get<Timers>().start(owner, TimePool_GoldenEgg, std::max(hours, 1) * kHour);
    }

    void takeEgg(Hero& hero) {
        const int32_t gold = home().of(hero).GetHomeFuncData(HomeFunc_ChickenGold);
        // If the ingots cannot be added, the chicken keeps its egg and the player can try again.
        if (!hero.changeMoney(Money_Ingots, gold)) return hero.refuse("你的元宝放不下了");
        setChicken(hero, HomeFarm::kHungry);
        hero.tell("金鸡下了一颗金蛋，得到元宝" + std::to_string(gold));
    }

    // Fishing and hunting

    bool actAtHome(Hero& hero, HomeFuncEvent what, int32_t how) override {
        if (what == Home_Fish)
            fish(hero);
        else if (what == Home_Hunt)
            hunt(hero, how);
        else if (what == Home_ClearTrap)
            clearTrap(hero);
        else
            return false;
        return true;
    }

    void fish(Hero& hero) {
        constexpr int32_t kCatch = 20, kMoreWithEachNet = 5;
        HomeFarm& farm = farmOf(hero);
        // The number of free nets also sets the size of the catch: with 3 of them each net brings
        // 20 + 5 * 3 = 35 fish.
        const auto free = uint32_t(home().of(hero).GetHomeFuncData(HomeFunc_Fishing));
        const VipCapability* vip = hero.vip();
        if (free == 0) return hero.refuse("功能尚未开放");
        if (farm.NetsUsed >= free + uint32_t(vip ? vip->FishCatches : 0))
            return hero.refuse("已经没有可用的渔网了");
        if (!home().hasRoomFor(hero, Food_Fish)) return;
        // The price is asked before NetsUsed rises; 0 means that nothing has to be paid.
        const int32_t price = farm.GetNetCost(free);
        if (price && !hero.pay(Money_Ingots, price)) return;
        home().tell(hero, Home_Fish, int32_t(++farm.NetsUsed));
        home().addFood(hero, Food_Fish, kCatch + kMoreWithEachNet * int32_t(free));
        world.get<Activities>().count(hero, Activity::Fish);
    }

    void hunt(Hero& hero, int32_t kind) {
        if (kind < 0 || size_t(kind) >= theAtt.HomeHuntData.size()) return;
        if (!home().of(hero).GetHomeFuncData(HomeFunc_Hunting)) return hero.refuse("功能尚未开放");
        Timers& timers = world.get<Timers>();
        // A running timer means that the trap is still occupied, so one hunt must end before the
        // next.
        if (timers.left(hero, TimePool_HuntingTraps)) return hero.refuse("捕兽夹上还残留着尸骨");
        const HuntAttribute& row = theAtt.HomeHuntData[size_t(kind)];
        if (!home().hasRoomFor(hero, Food_Meat)) return;
        if (!hero.pay(row.Gold ? Money_Ingots : Money_Paper, row.Gold ? row.Gold : row.Money))
            return;
        // The meat is handed out at once; the timer only delays the next hunt.
        timers.start(hero, TimePool_HuntingTraps, row.Seconds);
        world.get<Tips>().remove(hero, "Hunt");
        home().addFood(hero, Food_Meat, row.Meat);
        world.get<Activities>().count(hero, Activity::Hunt);
    }

    void clearTrap(Hero& hero) {
        Timers& timers = world.get<Timers>();
        const int32_t seconds = timers.left(hero, TimePool_HuntingTraps);
        const VipCapability* vip = hero.vip();
        if (seconds == 0) return hero.refuse("你不需要加速");
        if (!vip || !vip->HuntCooldown) return hero.refuse("你的VIP等级不足");
        // Only the waiting time is bought off, since the meat was already given at the hunt.
        if (hero.pay(Money_Ingots, HomeSpeedUpPrice(seconds)))
            timers.stop(hero, TimePool_HuntingTraps);
    }

    // Automatic changes

    void tick() override {
        constexpr uint64_t kRain = 10 * kMinute, kVisit = 2 * kHour;
        constexpr int32_t kRainfall = 5;
        for (const auto& hero : world.heroes()) {
            if (!home().isLivedIn(*hero)) {
                // Without a player nobody would ask for the egg, and the chicken would stay in
                // this state.
                if (farmOf(*hero).ChickenState == HomeFarm::kEggReady)
                    setChicken(*hero, HomeFarm::kHungry); // residents take it at once
                continue;
            }
            State& state = of_[*hero];
            const auto now = uint64_t(world.now());
            if (state.water == 0 || state.water > now)    // a new hero, or the clock was set back
                state = {now - 12 * kRain, now - kVisit}; // a first supply
            // Only whole intervals are counted and the rest is kept for later: after 1500 seconds
            // two supplies are due, the time moves on by 1200, and 300 remain. A first supply
            // counts 12 intervals and so offers 60 water.
            if (const uint64_t times = (now - state.water) / kRain) {
                state.water += times * kRain;
                const HomeState& its = home().of(*hero);
                // The room can be negative, because a harvest may overfill the store; then no
                // water is added. The time moves on all the same, so rain does not pile up while
                // the store is full.
                const int64_t room = its.GetHomeFuncData(HomeFunc_FoodStore) -
                                     int64_t(its.Kitchen.Materials[Food_Water]);
                const int64_t more = std::min<int64_t>(int64_t(times) * kRainfall, room);
                if (more > 0) home().addFood(*hero, Food_Water, int32_t(more), true);
                world.noteChange();
            }
            if (!knowsItsFarm(*hero)) state.visit = now - kVisit; // the first visit is due at once
            // Visits missed in the meantime are made up one by one: after five hours two take
            // place, and one hour counts towards the next.
            for (; knowsItsFarm(*hero) && state.visit + kVisit <= now; state.visit += kVisit)
                visit(*hero);
        }
    }

    /** Whether the hero has ever planted something, and so has met the chicken. */
    bool knowsItsFarm(const Hero& hero) const {
        return std::ranges::any_of(farmOf(hero).Fields, [](const FarmFieldUnit& field) {
            return field.Index != FarmFieldUnit::kNoSeed;
        });
    }

    /** A resident feeds the chicken. */
    void visit(Hero& hero) {
        const HomeFarm& farm = farmOf(hero);
        if (!home().of(hero).GetHomeFuncData(HomeFunc_Farm)) return; // no chicken yet
        const std::vector<Hero*> residents = home().residents();
        // The list must be known to have an entry before one is drawn from it below.
        if (residents.empty() || farm.ChickenState != HomeFarm::kHungry) return;
        const Hero& neighbour = *anyOf(residents);
        // A neighbour who has already fed in this round does not feed again, and the visit is used
        // up all the same.
        if (std::ranges::find(farm.Feeders, XString(neighbour.name.c_str())) == farm.Feeders.end())
            feed(hero, neighbour.name);
        world.noteChange();
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_home_farm(World& world) {
    return std::make_unique<HomeFarms>(world);
}

} // namespace peers
