/*
 * Plays one robbing event by moving the clock: a state of 0 at first, two rounds of targets, and a
 * state of 2 at the end. One player fights, pays for extras and is refused past the limits, while
 * an onlooker asks for targets but never fights. Money noted before the first fight shows at the
 * end who was rewarded.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "server/features/powers.h"
#include "tests/server/at_event.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using SoulRobbingOnServer = AtEvent;

TEST_F(SoulRobbingOnServer, SoulsAreRobbedInRounds) {
    follow("robbers 0");
    follow("clock 12:30");
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::RobbingState).value, 0);
    player.Ask(PacketId::RobbingTargets, NetPacket_Null());
    const auto before = last<NetPacket_RobSoulFlushInfo>(player, PacketId::RobSoulFlushInfo);
    EXPECT_LT(before.time, 1000);
    follow("clock 121");
    const auto list = last<NetPacket_RobSoulFlushList>(player, PacketId::RobbingTargets);
    ASSERT_EQ(list.targets.size(), 3u);
    {
        // The world is read directly here, so its mutex is held, and the block ends before the
        // next player acts.
        const std::lock_guard lock(servers.world().mutex);
        const auto power = [&](size_t target) {
            return servers.world().get<Powers>().of(hero(list.targets[target].name.c_str()));
        };
        EXPECT_LT(power(0), power(1)) << "one is weaker, one equal and one stronger";
        EXPECT_LT(power(1), power(2));
    }
    Player onlooker(servers);
    onlooker.Enter("乙");
    {
        const std::lock_guard lock(servers.world().mutex);
        hero("乙").setLevel(60);
    }
    onlooker.Ask(PacketId::RobbingTargets, NetPacket_Null());
    onlooker.Settle();
    const int32_t money[] = {hero("甲").money(Money_Paper), hero("乙").money(Money_Paper)};
    EXPECT_EQ(list.round, 1);

    // The list has places 0 to 2, so 7 and -1 name no target and only the third request can lead
    // to the fight read below.
    player.Ask(PacketId::RobSouls, NetPacket_Int(7));
    player.Ask(PacketId::RobSouls, NetPacket_Int(-1));
    player.Ask(PacketId::RobSouls, NetPacket_Int(0));
    const auto fight = last<NetPacket_RobSoulAward>(player, PacketId::RobSouls);
    EXPECT_EQ(fight.opponent, list.targets[0].name);
    // The streak decides the sign: from a progress of 20, the fight gives 25 or 15.
    EXPECT_EQ(fight.value, before.progress + (fight.streak ? 5 : -5));
    player.Ask(PacketId::BuyRobbery, NetPacket_Null());
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::BuyRobbery).first, 1);
    player.Ask(PacketId::BuyRobbery, NetPacket_Null()); // refused: one fight is left
    player.Ask(PacketId::RefreshTarget, NetPacket_Int(1));
    EXPECT_NE(last<NetPacket_RobSoulFlushChallenge>(player, PacketId::FlushChallenge).target.name,
              list.targets[1].name);
    // The purchase and the new target cost 40 together, leaving 9960; the refused purchase is
    // free.
    EXPECT_EQ(hero().money(Money_Ingots), 10000 - 30 - 10);
    // Ten of the twelve requests are paid at 5 each, which makes the 50 subtracted below.
    for (int i = 0; i < 12; ++i) player.Ask(PacketId::InspireRobber, NetPacket_Int(1));
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::InspireRobber).value, 0) << "the limit is ten";
    EXPECT_EQ(hero().money(Money_Ingots), 10000 - 30 - 10 - 50);

    follow("clock 120");
    EXPECT_EQ(last<NetPacket_RobSoulFlushList>(player, PacketId::RobbingTargets).round, 2);
    player.Ask(PacketId::RobberiesLeft, NetPacket_Null());
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::RobberiesLeft).value, 2) << "one was paid";
    follow("clock 1800");
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::RobbingState).value, 2);
    EXPECT_GT(hero("甲").money(Money_Paper), money[0]);
    EXPECT_EQ(hero("乙").money(Money_Paper), money[1]) << "has not fought";
    // Place 0 could be fought in the first round, but after the end even a valid place is refused.
    player.Ask(PacketId::RobSouls, NetPacket_Int(0));
    EXPECT_EQ(player.Result(), -1);
}

} // namespace
