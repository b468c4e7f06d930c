/*
 * Checks local time and the hours of scheduled events, first as plain calculations and then in a
 * running world. A Zone object fixes the time zone of each test, because the expected seconds
 * depend on it. The Hours fixture supplies a small schedule, which is read as texts for players,
 * as the phase at a moment, and as the changes that a feature hears while the world's clock moves.
 */
#include "Classes/att/event_hours.h"
#include "Classes/att/setting_rows.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "framework/local_time.h"
#include "server/feature.h"
#include "server/features/hours.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>

using namespace Hollowmere;
using PYX::LocalDay;
using PYX::LocalTime;

namespace {

/** Sets the time zone of the process while this object exists. */
struct Zone {
    // The old value is copied into a string before TZ changes, since the pointer from getenv need
    // not stay valid after setenv. An empty TZ counts as unset when the destructor restores it.
    explicit Zone(const char* name) {
        if (const char* known = getenv("TZ")) before = known;
        set(name);
    }
    ~Zone() { set(before.empty() ? nullptr : before.c_str()); }
    static void set(const char* name) {
        name ? setenv("TZ", name, 1) : unsetenv("TZ");
        tzset();
    }
    std::string before;
};

constexpr int64_t kHour = 3600;

TEST(LocalTime, DaysBeginAtLocalMidnight) {
    // A POSIX rule, so no time zone files are needed: summer time runs from the second Sunday of
    // March to the first Sunday of November.
    const Zone zone("PST8PDT,M3.2.0,M11.1.0");
    const int64_t spring = 19792; // 10 March 2024, when the clocks go forward
    EXPECT_EQ(PYX::Weekday(spring), 7);
    const int64_t midnight = LocalTime(spring);
    // Still winter time, 8 hours behind UTC. The clocks change later that night, so this day has
    // 23 hours and 20:00 comes 19 hours after midnight.
    EXPECT_EQ(midnight, spring * 24 * kHour + 8 * kHour);
    EXPECT_EQ(LocalDay(midnight), spring);
    EXPECT_EQ(LocalDay(midnight - 1), spring - 1);
    EXPECT_EQ(LocalTime(spring + 1) - midnight, 23 * kHour);
    // The reading counts seconds as if the wall clock showed UTC, so it differs from the real time
    // by the zone's offset.
    const int64_t evening = LocalTime(spring, 20 * 60), reading = (spring * 24 + 20) * kHour;
    EXPECT_EQ(evening - midnight, 19 * kHour);
    EXPECT_EQ(PYX::WallClock(evening), reading);
    EXPECT_EQ(PYX::FromWallClock(reading), evening);
    const EventHours event{"Boss", "百鬼夜行", {}, {20 * 60}, {{"all", 30}}};
    EXPECT_STREQ(NextBegin(event, midnight), "20:00");
}

TEST(LocalTime, TheSoulActivityKeepsItsHourInSummer) {
    const Zone zone("PST8PDT,M3.2.0,M11.1.0");
    const int64_t january = 19728, july = january + 26 * 7; // Saturdays of 2024
    GhostSoulActivityAttribute activity;
    activity.start = uint64_t(LocalTime(january, 18 * 60));
    activity.duration = 6 * kHour;
    activity.repeat = 7 * 24 * kHour;
    // Adding 26 exact weeks in seconds to the winter start would give 19:00 in July. The activity
    // must still begin at 18:00 on the wall clock.
    const auto evening = uint64_t(LocalTime(july, 18 * 60));
    EXPECT_FALSE(IsSoulActivityOn(activity, evening - 1));
    EXPECT_TRUE(IsSoulActivityOn(activity, evening));
    EXPECT_FALSE(IsSoulActivityOn(activity, evening + 6 * kHour));
}

struct Hours : testing::Test {
    Hours() {
        // The third event begins at an impossible hour and must be dropped, so two events are
        // expected from three entries.
        tables.texts["db/schedule.xml"] =
            "<schedule>"
            "<event Name='Boss' Title='百鬼夜行' Begin='12:30;23:50'>"
            "<phase Name='preparing' Minutes='2'/><phase Name='running' Minutes='28'/></event>"
            "<event Name='War' Days='67' Begin='14:00'><phase Name='all' Minutes='60'/></event>"
            "<event Name='Never' Begin='25:00'><phase Name='all' Minutes='60'/></event>"
            "</schedule>";
    }
    // POSIX signs are reversed: this is 8 hours ahead of UTC, without summer time.
    const Zone zone{"CST-8"};
    DataFiles tables;
    const int64_t friday = 19793 + 4;
    // Hours beyond 23 reach into the next days: at(38, 59) is Saturday at 14:59.
    int64_t at(int hour, int minute) const { return LocalTime(friday, hour * 60 + minute); }
};

TEST_F(Hours, HaveATextForPlayers) {
    const auto events = LoadEventHours();
    ASSERT_EQ(events.size(), 2u);
    EXPECT_STREQ(events[0].Text(), "每天12:30和23:50");
    EXPECT_STREQ(events[1].Text(), "每周六日14:00");
    EXPECT_STREQ(NextBegin(events[0], at(13, 0)), "23:50");
    EXPECT_STREQ(NextBegin(events[0], at(12, 40)), "23:50") << "it may have ended early";
    // A begin on another day is given as the weekday, one on the same day as the time.
    EXPECT_STREQ(NextBegin(events[1], at(13, 0)), "周六");
    EXPECT_STREQ(NextBegin(events[1], at(24 + 14, 30)), "周日");
    EXPECT_STREQ(NextBegin(events[1], at(24 + 13, 0)), "14:00");
    const struct {
        int64_t time;
        int event, phase, secondsLeft;
    } cases[] = {
        {at(12, 29), 0, -1, 60},       {at(12, 30), 0, 0, 120},    {at(12, 32), 0, 1, 28 * 60},
        {at(13, 0), 0, -1, 39000},     {at(24, 5), 0, 1, 15 * 60}, // begun yesterday
        {at(14, 0), 1, -1, 24 * 3600}, {at(38, 59), 1, 0, 60},
    };
    // Phase -1 means that the event is not on, and the seconds then count down to its next begin:
    // from 13:00 to 23:50 are 39000.
    for (const auto& [time, event, phase, secondsLeft] : cases) {
        const EventMoment moment = FindMoment(events[size_t(event)], time);
        EXPECT_EQ(moment.phase, phase) << time;
        EXPECT_EQ(moment.secondsLeft, secondsLeft) << time;
    }
}

struct Listener : peers::Feature {
    using Feature::Feature;
    void eventChanged(const std::string& event, int phase) override {
        heard += event + std::to_string(phase) + " ";
    }
    std::string heard;
};

TEST_F(Hours, AChangedClockSkipsNoPhase) {
    peers::World world;
    int64_t now = at(12, 0);
    world.clock = [&now] { return now; };
    // The world owns the listener; this pointer only serves to read what it heard.
    auto* const listener = new Listener(world);
    world.addFeature("listener", std::unique_ptr<peers::Feature>(listener));
    world.begin();
    EXPECT_EQ(std::exchange(listener->heard, ""), "Boss-1 ") << "began yesterday";
    now = at(12, 31);
    world.tick();
    world.tick();
    EXPECT_EQ(listener->heard, "Boss0 ");
    // Jumps from Friday 12:31 to Saturday 14:30. Each phase change between must be heard once and
    // in order, here three ends of Boss and then the begin of War.
    EXPECT_TRUE(world.follow("clock 14:30 6"));
    EXPECT_EQ(world.now(), at(38, 30));
    EXPECT_EQ(listener->heard, "Boss0 Boss1 Boss-1 Boss0 Boss1 Boss-1 Boss0 Boss1 Boss-1 War0 ");
    EXPECT_FALSE(world.follow("clock 25:00"));
    EXPECT_FALSE(world.follow("clock soon"));
}

} // namespace
