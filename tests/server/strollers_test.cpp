/*
 * Tests the residents, heroes without a player, who stroll through the town while a player is
 * there. The tests make the world tick, take a resident's name from the packets that reach the
 * player, and then talk to that name or check where the residents are.
 */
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
    // Once the player has left for another scene, the resident is no longer seen and the same
    // message is refused.
    EXPECT_FALSE(servers.world().get<Walking>().isSeen(hero(met.name.c_str())));
    player.Ask(PacketId::Talk, line);
    EXPECT_EQ(player.Result(), Result_NotOnline);
}

TEST_F(Town, AResidentWhoHasSpokenToAllAlsoAnswers) {
    follow("strollers 0");
    follow("level 60");
    followAndTick("silence 0");
    NetPacket_Msg line;
    line.chatType = Chat_Private;
    line.text = "你好";
    line.receiver = last<NetPacket_Msg>(player, PacketId::Talk).sender;
    player.Ask(PacketId::Talk, line);
    const auto answer = last<NetPacket_Msg>(player, PacketId::Talk);
    EXPECT_EQ(answer.sender, line.receiver);
    // The earlier line has the same sender, so the chat type is what tells the private answer from
    // it.
    EXPECT_EQ(answer.chatType, uint32_t(Chat_Private));
}

TEST_F(Town, ResidentsAreInOnePlaceAtATime) {
    Player fighter(servers);
    fighter.Enter("乙");
    follow("level 90"); // the strongest residents are nearest to this level
    // Kept before the boss comes, as the place where the strollers must still be at the end.
    const std::string town = hero().scene;
    std::vector<const Hero*> strollers;
    followAndTick("clock 20:00"); // the world boss comes
    for (const auto& resident : servers.world().heroes())
        if (!resident->inWorld() && servers.world().get<Walking>().isSeen(*resident))
            strollers.push_back(resident.get());
    // Without strollers the loop below would pass without checking anything.
    EXPECT_FALSE(strollers.empty());
    fighter.Ask(PacketId::EnterBossMap, NetPacket_Null());
    fighter.Settle();
    followAndTick("money 1 1");
    for (const Hero* stroller : strollers) EXPECT_EQ(stroller->scene, town) << stroller->name;
}

} // namespace
