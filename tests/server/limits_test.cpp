/*
 * Sends requests that must be refused or that are allowed a limited number of times, and compares
 * the hero's belongings before and after. The first test leads one hero through a table of states
 * and expects an error for each request and no change of values, money or goods. The second
 * repeats allowed requests beyond their limit and checks the count in the daily activities and the
 * ingots paid. It ends with a timer that can be finished only for its exact price. Code that
 * touches the world directly holds its mutex, while follow takes that lock itself.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/netpkt/store_records.h"
#include "Classes/rules/arena_rules.h"
#include "Classes/rules/home_functions.h"
#include "Classes/rules/samsara_grid.h"
#include "Classes/rules/timers_kinds.h"
#include "server/features/activities.h"
#include "server/features/timers.h"
#include "server/features/wallets.h"
#include "tests/server/giants.h"
#include "tests/server/strong_player.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using Limits = StrongPlayer;

/** Requests without the required level, right or money, and with invalid numbers. */
TEST_F(Limits, ARefusedRequestCostsNothing) {
    const auto& hat = *record<ItemAttribute>("竹斗笠");
    // A flat list of values, money and slots, so that one comparison finds any difference. Item
    // and stack are both listed, so goods that were swapped for others are noticed too.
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
    // Two states are made here, the others are orders. The orders run before the lock below is
    // taken, because follow locks the same mutex.
    const auto make = [&](const std::string& state) {
        if (state != "poor" && state != "rich and laden") return follow(state);
        const std::lock_guard lock(servers.world().mutex);
        // changeMoney takes a difference, so the present amount is subtracted: a hero with 500 who
        // becomes poor gets -500.
        for (const auto kind : {Money_Paper, Money_Ingots, Money_GhostCrystals})
            hero().changeMoney(kind, (state == "poor" ? 0 : 99999) - hero().money(kind));
        // Gives hats until one is refused, which leaves no room for bought goods. For the poor
        // state the condition fails at once and nothing is given.
        while (state != "poor" && servers.world().get<Wallets>().give(hero(), &hat)) {
        }
    };
    constexpr int32_t kMost = INT32_MAX, kLeast = INT32_MIN;
    // The order of the rows matters, since the same hero passes through all of them and keeps what
    // earlier rows did. The level rises from 7 to 60, so that the later rows test wrong numbers,
    // missing money or missing room instead of the level. An empty inner list stands for one
    // request without numbers.
    const struct {
        const char* state; // orders that prepare the hero
        std::map<PacketId, std::vector<std::vector<int32_t>>> requests;
    } cases[] = {
        {"level 7", {{PacketId::GatherExperience, {{}}}}},
        {"level 9", {{PacketId::ExchangeCoins, {{}}}}},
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
        // Taken after the state is made, so that only the requests can cause a difference.
        const auto before = belongings();
        for (const auto& [id, wishes] : requests)
            for (const auto& numbers : wishes) {
                // The count of numbers selects the record: none, one or two integers.
                if (numbers.empty())
                    ask(id, NetPacket_Null());
                else if (numbers.size() == 1)
                    ask(id, NetPacket_Int(numbers[0]));
                else
                    ask(id, NetPacket_IntInt(numbers[0], numbers[1]));
                EXPECT_TRUE(told(PacketId::Error))
                    << state << ": " << NameOf(id) << ' ' << testing::PrintToString(numbers);
            }
        // Compared once after all requests of a state, so a failure here names the state but not
        // the request.
        EXPECT_EQ(belongings(), before) << state;
    }
}

/** The number of times that something is allowed, and the total price. */
TEST_F(Limits, LimitsAndPricesHold) {
    World& world = servers.world();
    {
        const std::lock_guard lock(world.mutex);
        world.addFeature("favourite", std::make_unique<Favourite>(world));
        // The old clock is read once, when the lambda is created, and this moment is then returned
        // for the rest of the test.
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
        // One piece of the recipe's item is given, and the table below expects one cooked dish
        // from three requests.
        world.get<Wallets>().give(hero(), theAtt.Find<ItemAttribute>(recipe.guidRecipe), 1);
    }
    // The price can differ from one purchase to the next, so the total adds the rows from 0 to
    // count - 1 instead of multiplying one price.
    const auto sum = [](const std::vector<int32_t>& prices, int32_t count) {
        int32_t all = 0;
        for (int32_t i = 0; i < count; ++i) all += *RowOrLast(prices, i);
        return all;
    };
    // Keeps the last goods that need a VIP level. The assertion stops the test if the table has
    // none, because the store request below would then prove nothing.
    uint32_t forVips = 0;
    for (const auto& goods : theAtt.List<StoreGoodsAttribute>().Records())
        if (goods->buyVipLevel) forVips = goods->goodsID;
    ASSERT_TRUE(forVips);
    ask(PacketId::ArenaOpponents, NetPacket_Null());

    // The records are held by pointers to their base, so that requests of different types fit into
    // one table. The store row allows 0 times: both of its requests must fail without a cost.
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
        {PacketId::BuyStamina, std::make_shared<NetPacket_Null>(), Activity::RestoreStamina, 1,
         theAtt.BuyStamina[0]},
        {PacketId::BuyFromStore, std::make_shared<NetPacket_StoreBuy>(forVips), Activity::Forge, 0,
         0},
    };
    for (const auto& [request, record, activity, times, ingots] : cases) {
        const int32_t before = hero().money(Money_Ingots);
        // The two requests beyond the limit must neither count as an activity nor take ingots.
        // With a limit of 5, 7 are sent and 5 are counted.
        for (int32_t i = 0; i < times + 2; ++i) ask(request, *record);
        EXPECT_EQ(world.get<Activities>().today(hero(), activity), times) << NameOf(request);
        EXPECT_EQ(before - hero().money(Money_Ingots), ingots) << NameOf(request);
    }

    // With too few ingots the waiting time stays.
    follow("value 26 100000");
    follow("done 修修老屋");
    ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Kitchen));
    const auto left = [&] { return world.get<Timers>().left(hero(), TimePool_Building1); };
    // One ingot for each full minute and one more: 90 seconds cost 2, and 600 seconds cost 11.
    const int32_t price = left() / 60 + 1;
    // The order adds to the present money, so this difference, which may be negative, leaves
    // exactly one ingot less than the price.
    follow("money 1 " + std::to_string(price - 1 - hero().money(Money_Ingots)));
    ask(PacketId::SpeedUpTimer, NetPacket_Int(TimePool_Building1));
    EXPECT_GT(left(), 0);
    // The missing ingot makes the sum exact, so the timer ends and nothing remains.
    follow("money 1 1");
    ask(PacketId::SpeedUpTimer, NetPacket_Int(TimePool_Building1));
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(hero().money(Money_Ingots), 0);
}

} // namespace
