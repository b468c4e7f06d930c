/*
 * Teaches a hero skills through packets and compares the first fighter of the team from Fights
 * after each step, then expects the power to fall back to its first reading.
 */
#include "server/features/fights.h"
#include "tests/server/at_home.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using SkillsOnServer = AtHome;

TEST_F(SkillsOnServer, LearnedSkillsChangeFights) {
    const auto skill = [this] {
        return servers.world().get<Fights>().teamOf(hero()).fighters[0].skill;
    };
    const auto learn = [this](int secret) {
        ask(PacketId::ChangeSkill, NetPacket_IntInt(1, secret));
    };
    followAndTick("value 27 30");
    // Read before the first lesson, since the last expectation demands this same power again.
    const int32_t power = skill().effects.power;
    learn(0); // spreads
    learn(6); // hits harder
    EXPECT_GT(skill().spread, 0);
    EXPECT_GT(skill().effects.power, power);
    learn(12); // too few points are left
    EXPECT_EQ(hero().value(Value_SkillPoints), 0);
    ask(PacketId::ChangeSkill, NetPacket_IntInt(0, 6));
    EXPECT_EQ(skill().effects.power, power);
}

} // namespace
