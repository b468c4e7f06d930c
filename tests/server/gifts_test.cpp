#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

TEST_F(PlayerOnServer, ADayWhoseAwardWasNotTakenIsOfferedAgain) {
    const struct {
        bool takes;
        int32_t tomorrow; // the day that is offered
    } days[] = {{false, 1}, {true, 2}, {false, 2}, {false, 2}, {true, 3}};
    for (const auto& [takes, tomorrow] : days) {
        if (takes) ask(PacketId::LoginAward, NetPacket_Null());
        followAndTick("clock 0:30");
        EXPECT_EQ(hero().value(Value_DailyLogin), 2 * tomorrow);
    }
}

} // namespace
