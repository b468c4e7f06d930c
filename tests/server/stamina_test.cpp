/*
 * Checks how stamina is bought, refilled and counted towards the daily mission. Orders sent
 * through follow() set up the hero, requests go through the player, and the results are read from
 * the hero and the world's features. The clock orders matter because purchases and mission counts
 * belong to a day.
 */
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/hero_records.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/wallets.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

TEST_F(OnServer, StaminaCanBeBoughtOnceADay) {
    Player player(servers);
    player.Enter("甲");
    follow("money 1 100");
    const int32_t full = hero().value(Value_Stamina);
    // A row follows its order, then asks for one purchase. The rows build on each other: stamina
    // set to 3 is refilled for 10 ingots, the next 3 stays, and a new day both refills it and
    // allows another purchase.
    const struct {
        const char* order; // before it
        int32_t stamina, paid;
    } steps[] = {
        {"money 1 0", full, 0},                         // needs none
        {"value 20 3", full, 10}, {"value 20 3", 3, 0}, // the lowest VIP level buys it once
        {"clock 0:30", full, 0},  {"value 20 3", full, 10},
    };
    for (const auto& [order, stamina, paid] : steps) {
        follow(order);
        // Read after the order, so that ingots changed by it don't count as paid.
        const int32_t ingots = hero().money(Money_Ingots);
        player.Ask(PacketId::BuyStamina, NetPacket_Null());
        player.Settle();
        EXPECT_EQ(hero().value(Value_Stamina), stamina) << order;
        EXPECT_EQ(ingots - hero().money(Money_Ingots), paid) << order;
    }
}

TEST_F(PlayerOnServer, FoodAndGiftsCompleteTheDailyMissionForStamina) {
    follow("level 24");
    follow("goods 灯花糕 1");
    const auto& bag = servers.world().get<Wallets>().of(hero(), Wallet_Backpack).slots;
    const auto food = std::ranges::find(bag, record<ItemAttribute>("灯花糕")->ID, &Goods::itemId);
    ask(PacketId::UseGoods,
        NetPacket_WalletUseGoods(0, Wallet_Backpack, NetPacket_WalletUseGoods::kUse,
                                 uint32_t(food - bag.begin())));
    EXPECT_EQ(servers.world().get<Activities>().today(hero(), Activity::RestoreStamina), 1);
    servers.world().get<Awards>().give(hero(), Award().add(Value_Stamina, 5));
    EXPECT_EQ(servers.world().get<Activities>().today(hero(), Activity::RestoreStamina), 2);
}

TEST_F(PlayerOnServer, ADayWithMoreThanFullStaminaNeedsNoPurchase) {
    const int32_t full = hero().value(Value_Stamina);
    for (const int32_t stamina : {full, full + 200}) {
        follow("value 20 " + std::to_string(stamina));
        followAndTick("clock 0:30");
        EXPECT_EQ(hero().value(Value_Stamina), stamina);
        // The comparison yields 0 or 1: a day begun with exactly full stamina counts nothing, one
        // with 200 more counts once.
        EXPECT_EQ(servers.world().get<Activities>().today(hero(), Activity::RestoreStamina),
                  stamina > full);
    }
}

} // namespace
