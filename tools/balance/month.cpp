// play_month PACKAGE_ASSETS_FOLDER PICTURE
// plays a month for a player who never pays and for one who does, and draws their progress.

#include "Classes/att/attribute_content.h"
#include "framework/data_folder.h"
#include "framework/local_time.h"
#include "server/chance.h"
#include "tools/balance/player.h"
#include "tools/tables/drawing.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

// Sets the length of both plays and the width of the chart, whose day labels and name positions
// are derived from it.
constexpr int kDays = 30;

/** The times of a day, in minutes, at which the players come. */
constexpr struct {
    // Must rise through the list and fall on quarters of an hour: Play reaches each visit in steps
    // of 15 minutes and cannot turn the clock back.
    int minute;
    bool forEvent;
} kVisits[] = {{9 * 60, false},
               {12 * 60 + 30, true},
               {13 * 60 + 15, false},
               {20 * 60, true},
               {21 * 60 + 30, false}};

/** The player stays for ten minutes after the event has opened. The clock takes short steps until
 *  its end, because the residents fight every few seconds. */
void Attend(peers::World& world, int64_t& now, Player& player) {
    // All in seconds. The turn has to be a multiple of the step for the remainder test to hit each
    // turn; with these numbers the player joins 24 times, at 0, 30 and so on up to 690 seconds.
    constexpr int64_t kStep = 3, kTurn = 30, kStay = 12 * 60, kEvent = 30 * 60;
    // Moves the caller's own clock, which the world reads, so the caller finds it half an hour
    // later afterwards.
    for (int64_t passed = 0; passed < kEvent; passed += kStep, now += kStep) {
        world.tick();
        if (passed < kStay && passed % kTurn == 0) player.joinEvent();
    }
}

// Each call builds a world of its own, so the two players never meet, and restarts the shared
// random numbers from the same seed.
std::vector<Player::Day> Play(bool pays) {
    peers::chance().seed(kDays); // the same month each time
    constexpr int64_t kFirstDay = 20'000, kStep = 15 * 60;
    int64_t now = PYX::LocalTime(kFirstDay, 8 * 60);
    peers::World world;
    // The world keeps a reference to this local variable, which is declared before it and
    // therefore outlives it.
    world.clock = [&now] { return now; };
    world.begin();
    Player player(world, pays ? "贵客" : "散客", pays);
    std::vector<Player::Day> days;
    for (int day = 0; day < kDays; ++day) {
        player.beginDay();
        for (const auto& [minute, forEvent] : kVisits) {
            // The world ticks at every quarter before the visit. On the first day that is 8:00 to
            // 8:45, and the visit then happens at 9:00.
            for (; now < PYX::LocalTime(kFirstDay + day, minute); now += kStep) world.tick();
            forEvent ? Attend(world, now, player) : player.visit();
        }
        now += kStep; // the last visit has taken some time
        days.push_back(player.endDay());
        for (; now < PYX::LocalTime(kFirstDay + day + 1, 0); now += kStep) world.tick();
        // The loop stops at midnight without ticking there, so this tick lets the world see the
        // new date before the player begins the next day.
        world.tick();
    }
    return days;
}

class Chart {
public:
    Chart() : drawing_(1000, 660) {
        for (int day = 0; day <= kDays; day += 5)
            drawing_.text({x(day), 640}, day ? "第" + std::to_string(day) + "天" : "", 14,
                          "#8fb3c0", "middle");
    }

    /** Draws the lines of both players, with a horizontal rule at each step. */
    void panel(const char* title, double top, double step, int32_t Player::Day::*value,
               const std::vector<Player::Day>& free, const std::vector<Player::Day>& paying) {
        constexpr double kHeight = 260;
        // The top of the scale is the higher of the two last values, rounded up to a whole step:
        // levels 47 and 62 with a step of 10 give 70. This suits values that are highest on the
        // last day.
        const double most =
            std::ceil(std::max(free.back().*value, paying.back().*value) / step) * step;
        // Heights grow downwards in the picture: with a scale up to 70 and a top of 40, level 35
        // lies at 170.
        const auto y = [&](double number) { return top + kHeight * (1 - number / most); };
        drawing_.text({20, top - 16}, title, 16);
        for (double rule = 0; rule <= most; rule += step) {
            drawing_.line({{x(0), y(rule)}, {x(kDays), y(rule)}}, "#2b4150");
            drawing_.text({x(0) - 8, y(rule) + 5}, std::to_string(int(rule)), 13, "#8fb3c0", "end");
        }
        // The free player's line is drawn second and stays visible where both coincide.
        for (const auto& [days, colour] : {std::pair{&paying, kPays}, {&free, kFree}}) {
            std::vector<Drawing::Point> line;
            // A value belongs to the end of its day, so the first one is drawn at day 1 rather
            // than at the left edge.
            for (size_t day = 0; day < days->size(); ++day)
                line.push_back({x(double(day) + 1), y((*days)[day].*value)});
            drawing_.line(line, colour, 3);
        }
        writeNames(y(paying.back().*value), y(free.back().*value));
    }
    void save(const std::string& file) const { drawing_.save(file); }

private:
    static constexpr const char *kPays = "#f0c060", *kFree = "#7fd0c0";

    /** Writes the names at the ends of both lines, or apart from each other if these are close. */
    void writeNames(double pays, double free) {
        // Takes heights in the picture, not values. Ends at 200 and 206 are 6 apart, so each name
        // moves by 5, to 195 and 211, which leaves a full line of 16 between them.
        constexpr double kLine = 16, kHalfLetter = 5;
        const double move = std::max(0.0, kLine - std::abs(free - pays)) / 2;
        const double down = pays > free ? move : -move;
        drawing_.text({x(kDays) + 8, pays + down + kHalfLetter}, "付费", 14, kPays);
        drawing_.text({x(kDays) + 8, free - down + kHalfLetter}, "不付费", 14, kFree);
    }
    // Day 30 lies at 920 of 1000, which leaves room for the names on the right.
    static double x(double day) { return 80 + day * 28; }
    Drawing drawing_;
};

void Print(const char* name, const std::vector<Player::Day>& days) {
    for (size_t day = 0; day < days.size(); ++day) {
        const Player::Day& it = days[day];
        printf("%s %2zu: level %3d power %6d quests %2d dungeons %2d paper %8d "
               "ingots %5d crystals %5d prestige %5d%s",
               name, day + 1, it.level, it.power, it.quests, it.dungeons, it.paper, it.ingots,
               it.crystals, it.prestige, it.lost.empty() ? "" : " lost");
        for (const std::string& quest : it.lost) printf(" %s", quest.c_str());
        for (const std::string& mission : it.missed) printf(" missed %s", mission.c_str());
        for (const auto& [request, experience] : it.learned)
            printf(" %s:%lld", request.c_str(), static_cast<long long>(experience));
        // Shows how often a request was made and its average gain in power, rounded towards zero:
        // 4 times with 30 in total prints 4x+7. An entry needs at least one time, as it is the
        // divisor.
        for (const auto& [request, growth] : it.grown)
            printf(" %s:%dx+%d", request.c_str(), growth.times, growth.power / growth.times);
        printf("\n");
    }
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fprintf(stderr, "usage: play_month PACKAGE_ASSETS_FOLDER PICTURE\n");
        return 2;
    }
    // The attributes have to be loaded before the first play, because the players look up items
    // and goods in them.
    Hollowmere::ReadDataFrom(arguments[1]);
    Hollowmere::theAtt.Reload(true, true, true);
    Hollowmere::theAtt.LoadAllAttribute();
    const auto free = Play(false), paying = Play(true);
    Print("free", free);
    Print("pays", paying);
    Chart chart;
    chart.panel("等级", 40, 10, &Player::Day::level, free, paying);
    chart.panel("战力", 350, 50000, &Player::Day::power, free, paying);
    chart.save(arguments[2]);
}
