/*
 * Turns three cards one after another and keeps a running total of lamps, so a second turn of the
 * same card must show a negative value and pay nothing.
 */
#include "Classes/netpkt/event_records.h"
#include "tests/server/strong_player.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using SkyLampOnServer = StrongPlayer;

TEST_F(SkyLampOnServer, EachCardCanBeTurnedOnce) {
    const auto cards = [this] { return last<NetPacket_SkylampCard>(PacketId::SkylampCards).cards; };
    int32_t lamps = hero().value(Value_SkyLamps);
    for (int32_t card = 0; card < 3; ++card) {
        ask(PacketId::FlipSkylampCard, NetPacket_Int(card));
        EXPECT_GT(cards()[size_t(card)], 0);
        lamps += cards()[size_t(card)];
        EXPECT_EQ(hero().value(Value_SkyLamps), lamps);
        // The third card ends the deal. A repeated request for it would fall on the new cards, so
        // the loop leaves first.
        if (card == 2) break;
        ask(PacketId::FlipSkylampCard, NetPacket_Int(card));
        EXPECT_LT(cards()[size_t(card)], 0) << "the card was turned";
        EXPECT_EQ(hero().value(Value_SkyLamps), lamps);
    }
    ask(PacketId::SkylampCards, NetPacket_Null());
    EXPECT_EQ(cards(), (std::array<int32_t, 3>{})) << "new cards were dealt";
    EXPECT_EQ(last<NetPacket_SkylampCard>(PacketId::SkylampCards).turns, 1u);
    // The same request pays nothing after this order and pays again once the clock has moved.
    follow("skylamp 5");
    ask(PacketId::FlipSkylampCard, NetPacket_Int(0));
    EXPECT_EQ(hero().value(Value_SkyLamps), lamps);
    follow("clock 00:01");
    ask(PacketId::FlipSkylampCard, NetPacket_Int(0));
    EXPECT_GT(hero().value(Value_SkyLamps), lamps);
}

} // namespace
