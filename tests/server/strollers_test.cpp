#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/chat_kinds.h"
#include "server/features/walking.h"
#include "tests/server/at_event.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using Town = AtEvent;

TEST_F(Town, ResidentsAreThereWhileAPlayerIs) {
    followAndTick("money 1 1");
    const auto met = last<NetPacket_LoadPlayer>(player, PacketId::LoadPlayer);
    NetPacket_Msg line;
    line.chatType = Chat_Private;
    line.text = "你好";
    line.receiver = met.name;
    player.Ask(PacketId::Talk, line);
    EXPECT_EQ(last<NetPacket_Msg>(player, PacketId::Talk).sender, met.name) << "answers";

    followAndTick("place weidu.scene 300 200");
    EXPECT_FALSE(servers.world().get<Walking>().isSeen(hero(met.name.c_str())));
    player.Ask(PacketId::Talk, line);
    EXPECT_EQ(player.Result(), Result_NotOnline);
}

} // namespace
