/*
 * Sends requests for dungeons, shops and daily features to a server and checks its answers and the
 * hero's belongings. The tests bring the hero into a state with follow, send a request with ask,
 * and read the collected packets through told and last, which see only the packets of the latest
 * ask. One test calls the road rules directly, without a request. The last two run tables of cases
 * in which earlier states carry over to later ones.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/store_records.h"
#include "Classes/rules/arena_rules.h"
#include "Classes/rules/banquet_rules.h"
#include "Classes/rules/hell_road_rules.h"
#include "Classes/rules/home_functions.h"
#include "Classes/rules/samsara_grid.h"
#include "Classes/rules/timers_kinds.h"
#include "server/features/activities.h"
#include "server/features/timers.h"
#include "server/features/wallets.h"
#include "tests/server/giants.h"
#include "tests/server/on_server.h"

#include <numeric>

using namespace Hollowmere;
using namespace peers;

namespace {

/** A strong player who records all answers of the server. */
struct SpecialDungeons : OnServer {
    SpecialDungeons() {
        player.Enter("甲");
        for (const char* order : {"level 60", "dressed 60", "money 1 1000", "value 28 10"})
            follow(order);
    }

    // The first Settle drops packets still arriving from earlier requests, and the second collects
    // those that follow this one. Without the first, told could find an answer to an older
    // request.
    void ask(PacketId id, const NetPacket& record) {
        player.Settle();
        player.Ask(id, record);
        answers = player.Settle();
    }
    bool told(PacketId id) const {
        return std::ranges::any_of(answers, [id](const auto& one) { return one.id == id; });
    }
    // A later packet with the same id replaces an earlier one. If none arrived, the record comes
    // back as it was default-built, so only told can show that an answer is missing.
    template <class Record>
    Record last(PacketId id) const {
        Record record;
        for (const Player::Packet& packet : answers)
            if (packet.id == id) record = Player::Read<Record>(packet);
        return record;
    }
    // The counters arrive under the id ResetDinner also when a dish is eaten or the table is
    // changed, so this works after those requests too.
    std::array<uint32_t, 4> dinner() const {
        return last<NetPacket_FlushDinner>(PacketId::ResetDinner).values;
    }

    Player player{servers};
    std::vector<Player::Packet> answers;
};

using Counters = std::array<uint32_t, 4>; // best dishes, table, dishes, resets

TEST_F(SpecialDungeons, WonDishesNeedNoSecondFightAfterAReset) {
    ask(PacketId::EatNextDish, NetPacket_Null());
    EXPECT_TRUE(told(PacketId::BattleSimulate));
    EXPECT_GT(last<NetPacket_BattleAward>(PacketId::BattleAward).monsterLevel, 0u)
        << "it is shown after a defeat";
    EXPECT_EQ(dinner(), (Counters{1, 0, 1, 0}));
    ask(PacketId::NextTable, NetPacket_Null());
    EXPECT_FALSE(told(PacketId::ResetDinner)) << "the table is still full";
    // A reset clears the eaten dishes and counts itself, but keeps the best result: 1, 0, 1, 0
    // becomes 1, 0, 0, 1.
    ask(PacketId::ResetDinner, NetPacket_Null());
    EXPECT_EQ(dinner(), (Counters{1, 0, 0, 1}));
    // Noted after the first reset, so the difference below holds the price of the second alone.
    const int32_t ingots = hero().money(Money_Ingots);
    ask(PacketId::EatNextDish, NetPacket_Null());
    EXPECT_TRUE(told(PacketId::BattleAward));
    EXPECT_FALSE(told(PacketId::BattleSimulate)) << "the dish was won before";
    ask(PacketId::ResetDinner, NetPacket_Null());
    const VipCapability* vip = RowOrLast(theAtt.VipCapabilities, hero().vipLevel());
    const bool more = vip->DinnerResets >= 1;
    // If the VIP row grants a paid reset, the dish just eaten is cleared and the resets rise to 2.
    // Otherwise the request changes neither counters nor ingots.
    EXPECT_EQ(dinner(), more ? (Counters{1, 0, 0, 2}) : (Counters{1, 0, 1, 1}));
    EXPECT_EQ(hero().money(Money_Ingots), ingots - (more ? theAtt.RefreshDinner[0] : 0));
    follow("dinner 0 18 18");
    ask(PacketId::EatNextDish, NetPacket_Null());
    EXPECT_FALSE(told(PacketId::BattleAward));
    ask(PacketId::NextTable, NetPacket_Null());
    EXPECT_EQ(dinner()[1], 1u);
}

TEST_F(SpecialDungeons, TheGoodsOfARoadAreForHeroesWhoHaveCrossedIt) {
    follow("goods 断弦 10");
    constexpr int32_t kSwapped = 0;
    ask(PacketId::BuyInHell, NetPacket_IntInt(0, kSwapped));
    EXPECT_TRUE(told(PacketId::Error)) << "refused";
    follow("hellroad 0 8");
    ask(PacketId::BuyInHell, NetPacket_IntInt(0, kSwapped));
    EXPECT_FALSE(told(PacketId::Error));
    for (const auto& [road, line] : {std::pair{1, 0}, {0, 99}, {-1, 0}, {0, -1}}) {
        ask(PacketId::BuyInHell, NetPacket_IntInt(road, line));
        EXPECT_TRUE(told(PacketId::Error)) << road << ' ' << line;
    }
}

/** With this feature the hero wins every fight. */
TEST_F(SpecialDungeons, HellsAreWonInOrder) {
    {
        const std::lock_guard lock(servers.world().mutex);
        servers.world().addFeature("giants", std::make_unique<Giants>(servers.world()));
    }
    follow("hellroad 0 7");
    // Starting at 7, the first win gives hell 8 of road 0. The second passes into road 1 and
    // counts from 1 again.
    for (const auto& [hell, road] : {std::pair{8u, 0u}, {1u, 1u}}) {
        ask(PacketId::NextHurdles, NetPacket_Null());
        EXPECT_TRUE(told(PacketId::BattleSimulate));
        EXPECT_EQ(last<NetPacket_FlushHellroad>(PacketId::NextHurdles).hell, hell);
        EXPECT_EQ(last<NetPacket_FlushHellroad>(PacketId::NextHurdles).level, road);
    }
}

TEST_F(SpecialDungeons, TheNextRoadNeedsItsLevel) {
    HellroadState state;
    const auto& roads = theAtt.List<HellroadAttribute>().Records();
    // The first three numbers go in, the rest must come out. With hell 8 reached on road 0, a hero
    // one level short of road 1 stays at road 0, hell 7, closed; at exactly MinLevel, road 1 opens
    // at hell 0. The last road has no successor and stays closed at level 99, and a road number of
    // 9999 is shown as the last road.
    const struct {
        uint32_t road, hell;
        int32_t level;
        uint32_t shownRoad, shownHell;
        bool open;
    } cases[] = {
        {0, 0, 1, 0, 0, true},
        {0, 8, roads[1]->MinLevel - 1, 0, 7, false},
        {0, 8, roads[1]->MinLevel, 1, 0, true},
        {uint32_t(roads.size() - 1), 8, 99, uint32_t(roads.size() - 1), 7, false},
        {9999, 0, 99, uint32_t(roads.size() - 1), 0, false},
    };
    for (const auto& [road, hell, level, shownRoad, shownHell, open] : cases) {
        state.Road = road;
        state.Hell = hell;
        const auto next = state.FindNext(level);
        EXPECT_EQ(std::tuple(next.number, next.hell, next.isOpen()),
                  std::tuple(shownRoad, shownHell, open))
            << road << ' ' << hell << ' ' << level;
    }
}

TEST_F(SpecialDungeons, EachCardCanBeTurnedOnce) {
    const auto cards = [this] { return last<NetPacket_SkylampCard>(PacketId::SkylampCards).cards; };
    int32_t lamps = hero().value(Value_SkyLamps);
    for (int32_t card = 0; card < 3; ++card) {
        ask(PacketId::FlipSkylampCard, NetPacket_Int(card));
        EXPECT_GT(cards()[size_t(card)], 0);
        lamps += cards()[size_t(card)];
        EXPECT_EQ(hero().value(Value_SkyLamps), lamps);
        if (card == 2) break;
        ask(PacketId::FlipSkylampCard, NetPacket_Int(card));
        EXPECT_LT(cards()[size_t(card)], 0) << "the card was turned";
        EXPECT_EQ(hero().value(Value_SkyLamps), lamps);
    }
    // Asking afresh matters, since the answer to the third turn still shows the turned card.
    ask(PacketId::SkylampCards, NetPacket_Null());
    EXPECT_EQ(cards(), (std::array<int32_t, 3>{})) << "new cards were dealt";
    EXPECT_EQ(last<NetPacket_SkylampCard>(PacketId::SkylampCards).turns, 1u);
    follow("skylamp 5");
    ask(PacketId::FlipSkylampCard, NetPacket_Int(0));
    EXPECT_EQ(hero().value(Value_SkyLamps), lamps);
    follow("clock 00:01");
    ask(PacketId::FlipSkylampCard, NetPacket_Int(0));
    EXPECT_GT(hero().value(Value_SkyLamps), lamps);
}

TEST_F(SpecialDungeons, EachStepInTheTowerCostsALamp) {
    // Returns the lamps spent, so 0 stands for a refused step and 1 for a step made.
    const auto step = [this](int direction) {
        const int32_t lamps = hero().value(Value_SkyLamps);
        ask(PacketId::SamsaraStep, NetPacket_Int(direction));
        return lamps - hero().value(Value_SkyLamps);
    };
    EXPECT_EQ(step(SamsaraGrid::kLeft), 0) << "there is the wall";
    EXPECT_EQ(step(SamsaraGrid::kFloorBack), 0);
    EXPECT_EQ(step(77), 0);
    EXPECT_EQ(step(SamsaraGrid::kRight), 1);
    follow("samsara 0 18 4");
    EXPECT_EQ(step(SamsaraGrid::kRight), 1);
    const auto document = last<NetPacket_EnableSubject>(PacketId::EnableSubject).document;
    EXPECT_NE(std::string(document).find("CT=\"1\""), std::string::npos) << document;
    follow("value 28 0");
    follow("samsara 0 1 4");
    EXPECT_EQ(step(SamsaraGrid::kRight), 0);
}

/** Requests without the required level, right or money, and with invalid numbers. */
TEST_F(SpecialDungeons, ARefusedRequestCostsNothing) {
    const auto& hat = *record<ItemAttribute>("竹斗笠");
    // Flattens values, the kinds of money and the slots of two wallets into one list of fixed
    // order, so a single comparison finds an item lost, gained or moved. It locks the world
    // itself, so callers do not hold the mutex.
    const auto belongings = [this] {
        const std::lock_guard lock(servers.world().mutex);
        std::vector<int32_t> all{hero().value(Value_Prestige), hero().value(Value_SkyLamps),
                                 hero().value(Value_Experience)};
        for (int kind = 0; kind < Money_Count; ++kind)
            all.push_back(hero().money(MoneyClassify(kind)));
        for (const auto wallet : {Wallet_Backpack, Wallet_MagicEquipment})
            for (const Goods& goods : servers.world().get<Wallets>().of(hero(), wallet).slots)
                all.insert(all.end(), {int32_t(goods.itemId), goods.stack});
        return all;
    };
    // Two names are states made here, the rest are orders. changeMoney takes a difference: with
    // 1000 ingots, poor adds -1000 and the rich state adds 98999.
    const auto make = [&](const std::string& state) {
        if (state != "poor" && state != "rich and laden") return follow(state);
        const std::lock_guard lock(servers.world().mutex);
        for (const auto kind : {Money_Paper, Money_Ingots, Money_GhostCrystals})
            hero().changeMoney(kind, (state == "poor" ? 0 : 99999) - hero().money(kind));
        // Gives hats until give fails, so the later refusals come from the lack of space and not
        // from the price. For the poor state the loop ends at once.
        while (state != "poor" && servers.world().get<Wallets>().give(hero(), &hat)) {
        }
    };
    constexpr int32_t kMost = INT32_MAX, kLeast = INT32_MIN;
    // The cases run in this order on one hero and keep what earlier ones did. Levels rise up to
    // 60, so from there on the level is no longer the reason for a refusal. The first hell
    // purchase is tried both before and after the road is crossed.
    const struct {
        const char* state; // orders that prepare the hero
        // Each innermost list is one request and its length picks the record, so an empty one
        // still sends a request, but without numbers.
        std::map<PacketId, std::vector<std::vector<int32_t>>> requests;
    } cases[] = {
        {"level 7", {{PacketId::GatherExperience, {{}}}}},
        {"level 9",
         {{PacketId::TakeSalary, {{}}},
          {PacketId::RaiseBuddyRank, {{}}},
          {PacketId::ExchangeCoins, {{}}}}},
        {"level 15",
         {{PacketId::BlowSkylamp, {{}}},
          {PacketId::DoubleSkylamp, {{}}},
          {PacketId::FlipSkylampCard, {{0}}}}},
        {"level 22",
         {{PacketId::EatNextDish, {{}}},
          {PacketId::BuyAtBanquet, {{0, 0}, {0, 1}}},
          {PacketId::NextHurdles, {{}}},
          {PacketId::SamsaraStep, {{SamsaraGrid::kRight}}}}},
        {"level 29", {{PacketId::DrawGhostSouls, {{0}, {1}, {2}, {3}}}}},
        {"level 60",
         {{PacketId::FlipSkylampCard, {{-1}, {3}, {kMost}}},
          {PacketId::SamsaraStep, {{-1}, {kLeast}, {kMost}, {SamsaraGrid::kFloorBack}}},
          {PacketId::ArenaChallenge, {{0}, {-1}, {7}, {kLeast}, {kMost}}},
          {PacketId::BuyInArena, {{-1}, {kLeast}, {kMost}}},
          {PacketId::BuyAtBanquet, {{-1, 0}, {0, -1}, {1, 0}, {kMost, kMost}, {kLeast, 0}}},
          {PacketId::BuyInHell, {{0, 0}, {-1, 0}, {kLeast, kMost}}},
          {PacketId::ResetDinner, {{}}},
          {PacketId::NextTable, {{}}}}},
        {"hellroad 0 8", {{PacketId::BuyInHell, {{0, 0}, {0, -1}, {1, 0}}}}},
        {"poor",
         {{PacketId::BuyInArena, {{0}}},
          {PacketId::BuyAtBanquet, {{0, 0}, {0, 1}}},
          {PacketId::DoubleSkylamp, {{}}}}},
        {"rich and laden", {{PacketId::BuyInArena, {{0}}}, {PacketId::BuyAtBanquet, {{0, 0}}}}},
    };
    for (const auto& [state, requests] : cases) {
        make(state);
        // Taken after make, so that the preparation does not count as a cost.
        const auto before = belongings();
        // The map goes through the requests by packet id, not as written above. The order has no
        // effect as long as each is refused.
        for (const auto& [id, wishes] : requests)
            for (const auto& numbers : wishes) {
                if (numbers.empty())
                    ask(id, NetPacket_Null());
                else if (numbers.size() == 1)
                    ask(id, NetPacket_Int(numbers[0]));
                else
                    ask(id, NetPacket_IntInt(numbers[0], numbers[1]));
                EXPECT_TRUE(told(PacketId::Error))
                    << state << ": " << NameOf(id) << ' ' << testing::PrintToString(numbers);
            }
        // One comparison covers all requests of the case, so a failure here names the state but
        // not the request.
        EXPECT_EQ(belongings(), before) << state;
    }
}

/** The number of times that something is allowed, and the total price. */
TEST_F(SpecialDungeons, LimitsAndPricesHold) {
    World& world = servers.world();
    {
        const std::lock_guard lock(world.mutex);
        world.addFeature("favourite", std::make_unique<Favourite>(world));
        // The capture calls the old clock once, before the assignment, and the new one repeats
        // that moment, so the remaining time is the same when the price is worked out and when it
        // is paid.
        world.clock = [now = world.clock()] { return now; }; // prices depend on the time left
    }
    for (const char* order :
         {"value 26 0", "value 20 0", "money 1 99000", "food 0 500", "food 1 500", "food 2 500",
          "food 3 500", "food 4 500", "home 0 45", "home 2 40", "arena 1"})
        follow(order);
    const VipCapability& vip = theAtt.VipCapabilities[0];
    const auto& recipe = *theAtt.List<RecipeAttribute>().Records()[0];
    {
        const std::lock_guard lock(world.mutex);
        world.get<Wallets>().give(hero(), theAtt.Find<ItemAttribute>(recipe.guidRecipe), 1);
    }
    const auto sum = [](const std::vector<int32_t>& prices, int32_t count) {
        int32_t all = 0;
        for (int32_t i = 0; i < count; ++i) all += *RowOrLast(prices, i);
        return all;
    };
    // Keeps the last goods with a VIP level. The 0 means none was found, and the assertion then
    // stops the test, because the purchase case needs goods that must be refused.
    uint32_t forVips = 0;
    for (const auto& goods : theAtt.List<StoreGoodsAttribute>().Records())
        if (goods->buyVipLevel) forVips = goods->goodsID;
    ASSERT_TRUE(forVips);
    ask(PacketId::ArenaOpponents, NetPacket_Null());

    const struct {
        PacketId request;
        std::shared_ptr<NetPacket> record;
        Activity activity; // its activity in the daily missions
        int32_t times;     // the allowed number; two more are requested
        int32_t ingots;
    } cases[] = {
        {PacketId::ExchangeCoins, std::make_shared<NetPacket_Null>(), Activity::TradeWithHometown,
         vip.HometownExchanges, sum(theAtt.HometownCostGold, vip.HometownExchanges)},
        {PacketId::ArenaChallenge, std::make_shared<NetPacket_Int>(5), Activity::FightInArena,
         int32_t(kArenaChallenges), 0},
        {PacketId::Home, std::make_shared<NetPacket_IntInt>(Home_Cook, int32_t(recipe.ID)),
         Activity::Cook, 1, 0},
        {PacketId::BuyStamina, std::make_shared<NetPacket_Null>(), Activity::BuyStamina, 1,
         theAtt.BuyStamina[0]},
        {PacketId::BuyFromStore, std::make_shared<NetPacket_StoreBuy>(forVips), Activity::Forge, 0,
         0},
    };
    for (const auto& [request, record, activity, times, ingots] : cases) {
        const int32_t before = hero().money(Money_Ingots);
        // With a limit of 1 three requests are sent and the last two may neither count nor cost;
        // with a limit of 0 both must be refused.
        for (int32_t i = 0; i < times + 2; ++i) ask(request, *record);
        EXPECT_EQ(world.get<Activities>().today(hero(), activity), times) << NameOf(request);
        EXPECT_EQ(before - hero().money(Money_Ingots), ingots) << NameOf(request);
    }

    // With too few ingots the waiting time stays.
    follow("value 26 100000");
    follow("done 修修老屋");
    ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Kitchen));
    const auto left = [&] { return world.get<Timers>().left(hero(), TimePool_Building1); };
    // A started minute costs one ingot: 59 seconds give 1, 60 give 2 and 125 give 3.
    const int32_t price = left() / 60 + 1;
    // The order adds its number to the ingots, so the difference leaves the hero one short of the
    // price. With a price of 3 and 10 ingots it adds -8 and leaves 2.
    follow("money 1 " + std::to_string(price - 1 - hero().money(Money_Ingots)));
    ask(PacketId::SpeedUpTimer, NetPacket_Int(TimePool_Building1));
    EXPECT_GT(left(), 0);
    // The missing ingot makes up the exact price, so the timer ends and nothing is left over.
    follow("money 1 1");
    ask(PacketId::SpeedUpTimer, NetPacket_Int(TimePool_Building1));
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(hero().money(Money_Ingots), 0);
}

} // namespace
