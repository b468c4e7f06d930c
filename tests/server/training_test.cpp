/*
 * Tests the training of a companion at home: refused requests cost nothing, a paid one raises the
 * level once its time is over, and one ended early gives no level. The fixture first brings the
 * hero, the hall and the companion to the needed state.
 */
#include "Classes/att/role_attributes.h"
#include "server/features/companions.h"
#include "tests/server/at_home.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct TrainingOnServer : AtHome {
    TrainingOnServer() {
        for (const char* order : {"level 60", "home 0 45", "companion 石敢当"})
            followAndTick(order);
        followAndTick("clock 1"); // applies the automatic changes
    }
};

TEST_F(TrainingOnServer, ACompanionIsTrainedForThePaidHours) {
    // Refers to the hired record itself, so later reads of the level see what the training
    // changed.
    const Companion& buddy = servers.world().get<Companions>().hired(hero())[0];
    const int32_t money = hero().money(Money_Paper);
    const _GUID guid = buddy.record()->Guid;
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(3, 0, guid)); // needs a VIP level
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(200, 0, guid));
    home().Buildings[Home_Hall].Level = 24; // too low for a training
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(0, 0, guid));
    home().Buildings[Home_Hall].Level = 45;
    EXPECT_EQ(hero().money(Money_Paper), money);
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(0, 0, guid));
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(1, 1, guid)); // one at a time
    EXPECT_EQ(hero().money(Money_Paper), money - 1000);
    // Two hours and a second, enough for the paid time to end.
    followAndTick("clock 7201");
    EXPECT_GT(buddy.level, 1);
    EXPECT_FALSE(home().Training.Buddy);
    const int32_t level = buddy.level;
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(0, 0, guid));
    ask(PacketId::FireBuddy, NetPacket_Guid(guid)); // can't be dismissed during the training
    // Ends the test on failure, as buddy refers into this list and is read below.
    ASSERT_EQ(servers.world().get<Companions>().hired(hero()).size(), 1u);
    ask(PacketId::Home, NetPacket_IntInt(Home_TrainingEnded, 0));
    EXPECT_EQ(buddy.level, level);
}

} // namespace
