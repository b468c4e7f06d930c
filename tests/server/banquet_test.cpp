/*
 * Plays through a banquet by sending requests and comparing the four counters of the last dinner
 * packet after each step. A won dish stays recorded in the first counter across resets.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "tests/server/strong_player.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using Counters = std::array<uint32_t, 4>; // best dishes, table, dishes, resets

struct BanquetOnServer : StrongPlayer {
    Counters dinner() const { return last<NetPacket_FlushDinner>(PacketId::ResetDinner).values; }
};

TEST_F(BanquetOnServer, WonDishesNeedNoSecondFightAfterAReset) {
    ask(PacketId::EatNextDish, NetPacket_Null());
    EXPECT_TRUE(told(PacketId::BattleSimulate));
    EXPECT_GT(last<NetPacket_BattleAward>(PacketId::BattleAward).recommendedPower, 0u)
        << "it is shown after a defeat";
    // One dish is eaten at table 0. The reset below puts only the dishes back to 0 and counts
    // itself, giving 1, 0, 0, 1.
    EXPECT_EQ(dinner(), (Counters{1, 0, 1, 0}));
    ask(PacketId::NextTable, NetPacket_Null());
    EXPECT_FALSE(told(PacketId::ResetDinner)) << "the table is still full";
    ask(PacketId::ResetDinner, NetPacket_Null());
    EXPECT_EQ(dinner(), (Counters{1, 0, 0, 1}));
    // Read after the first reset, so the difference below is the price of the second one alone.
    const int32_t ingots = hero().money(Money_Ingots);
    ask(PacketId::EatNextDish, NetPacket_Null());
    EXPECT_TRUE(told(PacketId::BattleAward));
    EXPECT_FALSE(told(PacketId::BattleSimulate)) << "the dish was won before";
    ask(PacketId::ResetDinner, NetPacket_Null());
    const VipCapability* vip = RowOrLast(theAtt.VipCapabilities, hero().vipLevel());
    const bool more = vip->DinnerResets >= 1;
    // A refused reset changes nothing: the dish just eaten still counts and no ingots are taken.
    EXPECT_EQ(dinner(), more ? (Counters{1, 0, 0, 2}) : (Counters{1, 0, 1, 1}));
    EXPECT_EQ(hero().money(Money_Ingots), ingots - (more ? theAtt.RefreshDinner[0] : 0));
    // Now the table has nothing left to eat, which is what the next table requires.
    follow("dinner 0 18 18");
    ask(PacketId::EatNextDish, NetPacket_Null());
    EXPECT_FALSE(told(PacketId::BattleAward));
    ask(PacketId::NextTable, NetPacket_Null());
    EXPECT_EQ(dinner()[1], 1u);
}

} // namespace
