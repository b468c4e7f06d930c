#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

TEST_F(OnServer, StaminaCanBeBoughtOnceADay) {
    Player player(servers);
    player.Enter("甲");
    follow("money 1 100");
    const int32_t full = hero().value(Value_Stamina);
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
        const int32_t ingots = hero().money(Money_Ingots);
        player.Ask(PacketId::BuyStamina, NetPacket_Null());
        player.Settle();
        EXPECT_EQ(hero().value(Value_Stamina), stamina) << order;
        EXPECT_EQ(ingots - hero().money(Money_Ingots), paid) << order;
    }
}

} // namespace
