/*
 * Checks a hero's timers against a clock that the test moves by hand. TimerSecsChg packets start
 * or end a timer, and the queries then derive remaining and passed seconds from the clock.
 */
#include "Classes/subject/timers_subject.h"
#include "engine/clock.h"
#include "tests/Classes/subject/hero_with_subjects.h"

using namespace Hollowmere;

namespace {

using TimersTest = HeroWithSubjects;

TEST_F(TimersTest, TimersUseTheWallClock) {
    QVTimePoolSubject& timers = *hero->get_TimePool();
    const auto building = TimePool_Building1, traps = TimePool_HuntingTraps;
    pane::Clock::set(5'000'000'000'000); // beyond the range of 32 bits
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(building, 100));
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(traps, 3600));
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(TimePool_Daily, 50)); // stays as it is
    EXPECT_LE(timers.GetTimerLastSecs(TimePool_Daily), 0);
    EXPECT_TRUE(timers.IsTimerShow(building));
    EXPECT_FALSE(timers.IsTimerShow(traps));
    pane::Clock::advance(30);
    EXPECT_EQ(timers.GetTimerLastSecs(building), 70);
    EXPECT_EQ(timers.GetTimerPassedSecs(building), 30);

    asked();
    // Two ingots pay for the 70 seconds left of building, but not for the 3570 of traps.
    hero->ChgCurrency(Money_Ingots, 2, ValueChanged_Silent);
    EXPECT_TRUE(timers.SpeedUp(building));
    EXPECT_FALSE(timers.SpeedUp(traps)) << "60 ingots are missing";
    pane::Clock::advance(100);
    EXPECT_FALSE(timers.SpeedUp(building)) << "it is over";
    EXPECT_EQ(asked(), "SpeedUpTimer ");
    // 130 seconds have gone by, but the passed time stops at the length of 100.
    EXPECT_EQ(timers.GetTimerPassedSecs(building), 100);
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(building, 0));
    EXPECT_EQ(timers.GetTimerPassedSecs(building), -1);
    // The clock is shared by the whole program, so later tests need the system time back.
    pane::Clock::useSystem();
}

} // namespace
