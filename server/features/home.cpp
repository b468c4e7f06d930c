/*
 * Holds the state of every home and changes it on behalf of the other features. Materials are
 * reached by number: foods lie in the kitchen, the others are found through a table that names
 * their place, their function and their event. Upgrades of buildings pass through up to two
 * queues, whose timers come back through timeIsUp. Requests that do not concern the queues are
 * offered to the features that implement HomeActivity until one accepts.
 */
#include "server/features/home.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/timers_kinds.h"
#include "Classes/rules/timers_rules.h"
#include "server/features/timers.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int kQueues = 2;

// One row for each material outside the kitchen. A new material needs only a new row here for
// keeps, amount, changeAmount and canUse to handle it.
struct Store {
    HomeValue value;
    HomeFuncClassify function; // the function that stores this material
    HomeFuncEvent event;       // the event that reports the amount
    // Returns a reference, so the same function serves for reading and for changing the amount.
    uint32_t& (*in)(HomeState&);
};
constexpr Store kStores[] = {
    {HomeValue_SkySoul, HomeFunc_SkySoul, Home_SkySoul,
     [](HomeState& home) -> uint32_t& { return home.Souls.SkySoul; }},
    {HomeValue_EarthSoul, HomeFunc_EarthSoul, Home_EarthSoul,
     [](HomeState& home) -> uint32_t& { return home.Souls.EarthSoul; }},
    {HomeValue_ForgeStones, HomeFunc_ForgeStones, Home_ForgeStones,
     [](HomeState& home) -> uint32_t& { return home.Mine.ForgeStones; }},
    {HomeValue_Phosphor, HomeFunc_GhostFire, Home_Phosphor,
     [](HomeState& home) -> uint32_t& { return home.Cemetery.Phosphor; }},
    {HomeValue_LifeSoul, HomeFunc_LifeSoul, Home_LifeSoul,
     [](HomeState& home) -> uint32_t& { return home.LifeSouls.Amount; }},
};

/** Null for food. */
const Store* storeOf(int value) {
    const auto* store = std::ranges::find(kStores, value, &Store::value);
    return store == std::end(kStores) ? nullptr : store;
}

// The foods must stay consecutive and in the order of the kitchen's materials, because their
// distance from HomeValue_Water is used as the index there.
bool isFood(int value) {
    return value >= HomeValue_Water && value <= HomeValue_Meat;
}

} // namespace

void Home::State::SerializeXml(XmlNode& node, int load) {
    home.SerializeState(node, load);
    keep(node, load, "livedIn", livedIn);
}

Home::Home(World& theWorld) : Feature(theWorld) {
    answer(Request::RaiseBuilding, &Home::raise, Hollowmere::Feature::Home);
    answer(Request::Home, &Home::act);
    subject("Home", &Home::write);
    // The class has its own member named order, which hides the one of the base class, so the base
    // has to be named.
    Feature::order("home", &Home::order);
    Feature::order("food", &Home::orderFood);
}

// The pointers still belong to the world; the caller must not delete them.
std::vector<Hero*> Home::residents() {
    std::vector<Hero*> residents;
    for (const auto& hero : world.heroes())
        if (!isLivedIn(*hero)) residents.push_back(hero.get());
    return residents;
}

void Home::tell(Hero& hero, HomeFuncEvent event, int32_t value, int32_t second) {
    hero.send(PacketId::Home, NetPacket_4Int({event, value, 0, second}));
}

bool Home::keeps(int value) {
    return isFood(value) || storeOf(value);
}

int32_t Home::amount(const Hero& hero, HomeValue value) {
    if (isFood(value)) return int32_t(of(hero).Kitchen.Materials[size_t(value - HomeValue_Water)]);
    const Store* store = storeOf(value);
    return store ? int32_t(store->in(of(hero))) : 0;
}

void Home::changeAmount(Hero& hero, HomeValue value, int32_t change) {
    if (isFood(value)) return addFood(hero, FoodMaterialClassify(value - HomeValue_Water), change);
    const Store* store = storeOf(value);
    if (!store || !change) return;
    // Adding a negative change as unsigned wraps around and so subtracts: 100 with a change of -30
    // becomes 70. Removing more than is there would wrap to a huge amount, which is why callers
    // check first.
    const int32_t amount = int32_t(store->in(of(hero)) += uint32_t(change));
    // An amount of 3 is sent as 768, with no minutes in the low byte.
    if (store->event == Home_Phosphor) // the low byte contains minutes that a speed-up has saved
        hero.send(PacketId::HomeCemeteryInt, NetPacket_IntInt(store->event, amount << 8));
    else
        tell(hero, store->event, amount);
}

bool Home::canUse(const Hero& hero, HomeValue value) {
    const HomeState& home = of(hero);
    // Food needs room below the limit of the store. For the other materials it is enough that
    // their function yields something; no limit is checked.
    if (isFood(value)) return amount(hero, value) < home.GetHomeFuncData(HomeFunc_FoodStore);
    const Store* store = storeOf(value);
    return store && home.GetHomeFuncData(store->function);
}

void Home::addFood(Hero& hero, FoodMaterialClassify material, int32_t change, bool silent) {
    uint32_t& amount = of(hero).Kitchen.Materials[size_t(material)];
    // The sum is formed in 64 bits and then limited, so a large removal ends at 0. The limit of
    // the store is not applied here; that is left to hasRoomFor.
    amount = uint32_t(std::clamp<int64_t>(int64_t(amount) + change, 0, INT32_MAX));
    // The client receives the new total, not the change.
    hero.send(PacketId::FoodMaterialChg, NetPacket_4Int({material, int32_t(amount), silent, 0}));
}

// Asks only whether the store is not yet full. With a limit of 100 and 99 in store the answer is
// yes, and a harvest of 50 then brings 149.
bool Home::hasRoomFor(Hero& hero, FoodMaterialClassify material) {
    if (int64_t(of(hero).Kitchen.Materials[size_t(material)]) <
        of(hero).GetHomeFuncData(HomeFunc_FoodStore))
        return true;
    hero.refuse("食材存储量已满");
    return false;
}

/** The new level applies at once, and its building time is added to a queue. The queue accepts
 *  upgrades until it reaches the time limit of the hall; then it is blocked until it is empty. */
void Home::raise(Hero& hero, NetPacket_Int& request) {
    HomeState& home = of(hero);
    const int building = request.value;
    const QVHomeMainFuncUnit* unit = home.QueryMainFuncUnit(building);
    if (!unit || home.GetHomeFuncData(building) <= 0 || !unit->IsUpLevEnable()) return;
    // A building can reach the hero's level but not pass it: at hero level 20 an upgrade from 19
    // is accepted, one from 20 refused.
    if (int64_t(unit->Level) >= hero.level()) return hero.refuse("功能等级不能超过角色等级");
    if (building != Home_Hall && unit->Level >= home.Buildings[Home_Hall].Level)
        return hero.refuse("功能等级不能超过奈何厅等级");

    // Each bit of Busy blocks one queue, and the first free one is taken. If only bit 0 is set,
    // the search ends at 1, which is refused unless the second queue has been opened.
    int queue = 0;
    while (queue < kQueues && home.Queues.Busy >> queue & 1) ++queue;
    if (queue >= (home.Queues.SecondOpen ? kQueues : 1)) return hero.refuse("时间冷却中");
    // Payment comes after all the refusals, so a refused upgrade costs nothing.
    if (!hero.pay(Money_Paper, unit->GetUpLevCoinCost())) return;

    Timers& timers = world.get<Timers>();
    const int timer = TimePool_Building1 + queue;
    const int32_t seconds = timers.left(hero, timer) + unit->GetUpLevTimeCost();
    // The upgrade that crosses the limit is still accepted. With a limit of 60 minutes, 3000
    // seconds left and 900 more make 3900, above 3600, so the queue is blocked from now on.
    if (seconds > 60 * home.GetHomeFuncData(HomeFunc_BuildTime)) {
        home.Queues.Busy |= 1 << queue;
        tell(hero, Home_Queues, home.Queues.Busy);
    }
    timers.start(hero, timer, seconds);
    // Raised only now, after the price and the time of this step have been read.
    ++home.Buildings[size_t(building)].Level;
    hero.send(PacketId::RaiseBuilding, NetPacket_Int(building));
}

/** The client frees its queue by its own timer. */
void Home::timeIsUp(Hero& hero, int timer) {
    // Timers outside the range of the building queues are ignored.
    if (timer >= TimePool_Building1 && timer < TimePool_Building1 + kQueues)
        of(hero).Queues.Busy &= ~(1 << (timer - TimePool_Building1));
}

void Home::act(Hero& hero, NetPacket_IntInt& request) {
    const auto what = HomeFuncEvent(request.first);
    if (what == Home_SecondQueue) return openSecondQueue(hero);
    // The first feature that returns true ends the search, so an event should be claimed by one
    // feature only.
    for (const auto& [name, feature] : world.features())
        if (auto* activity = dynamic_cast<HomeActivity*>(feature.get()))
            if (activity->actAtHome(hero, what, request.second)) return;
}

void Home::openSecondQueue(Hero& hero) {
    HomeQueues& queues = of(hero).Queues;
    const VipCapability* vip = hero.vip();
    if (queues.SecondOpen) return hero.refuse("建筑队列2已经开启过了");
    if (!vip || !vip->SecondQueue) return hero.refuse("你的VIP等级不足");
    if (!hero.pay(Money_Ingots, kSecondQueuePrice)) return;
    queues.SecondOpen = true;
    tell(hero, Home_SecondQueue, 1);
}

/** "home 1 20": sets the farm to level 20. */
bool Home::order(Hero& hero, std::istream& words) {
    unsigned building = 0, level = 0;
    if (!(words >> building >> level) || building >= HomeState::kBuildings || level == 0)
        return false;
    // Climbs one level at a time, because the client's packet names only the building: from level
    // 17 to 20 it is sent three times. A lower target changes nothing.
    while (of(hero).Buildings[building].Level < level) {
        ++of(hero).Buildings[building].Level;
        hero.send(PacketId::RaiseBuilding, NetPacket_Int(int32_t(building)));
    }
    return true;
}

/** "food 1 50": adds 50 rice. */
bool Home::orderFood(Hero& hero, std::istream& words) {
    int material = 0;
    int32_t change = 0;
    if (!(words >> material >> change) || material < 0 || material >= Food_Count) return false;
    // A negative change takes food away, down to 0.
    addFood(hero, FoodMaterialClassify(material), change);
    return true;
}

std::unique_ptr<Feature> make_home(World& world) {
    return std::make_unique<Home>(world);
}

} // namespace peers
