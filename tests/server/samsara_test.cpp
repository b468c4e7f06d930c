/*
 * Sends steps in the tower to the server and compares the lamps before and after each. A step that
 * is possible costs one lamp; a wall, an unknown direction or the way back from the first floor
 * costs none.
 */
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/samsara_grid.h"
#include "tests/server/strong_player.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using SamsaraOnServer = StrongPlayer;

TEST_F(SamsaraOnServer, EachStepInTheTowerCostsALamp) {
    // Returns the lamps used, so 0 stands for a refused step.
    const auto step = [this](int direction) {
        const int32_t lamps = hero().value(Value_SkyLamps);
        ask(PacketId::SamsaraStep, NetPacket_Int(direction));
        return lamps - hero().value(Value_SkyLamps);
    };
    EXPECT_EQ(step(SamsaraGrid::kLeft), 0) << "there is the wall";
    EXPECT_EQ(step(SamsaraGrid::kFloorBack), 0);
    EXPECT_EQ(step(77), 0);
    EXPECT_EQ(step(SamsaraGrid::kRight), 1);
    follow("samsara 0 18 4");
    EXPECT_EQ(step(SamsaraGrid::kRight), 1);
    const auto document = last<NetPacket_EnableSubject>(PacketId::EnableSubject).document;
    EXPECT_NE(std::string(document).find("CT=\"1\""), std::string::npos) << document;
    follow("value 28 0");
    follow("samsara 0 1 4");
    EXPECT_EQ(step(SamsaraGrid::kRight), 0);
}

} // namespace
