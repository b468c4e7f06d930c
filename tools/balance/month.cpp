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

constexpr int kDays = 30;
constexpr int kVisits[] = {9 * 60, 13 * 60, 21 * 60 + 30}; // minutes of the day

std::vector<Player::Day> Play(bool pays) {
    peers::chance().seed(kDays); // the same month each time
    constexpr int64_t kFirstDay = 20'000, kStep = 15 * 60;
    int64_t now = PYX::LocalTime(kFirstDay, 8 * 60);
    peers::World world;
    world.clock = [&now] { return now; };
    world.begin();
    Player player(world, pays ? "贵客" : "散客", pays);
    std::vector<Player::Day> days;
    for (int day = 0; day < kDays; ++day) {
        player.beginDay();
        for (const int minute : kVisits) {
            for (; now < PYX::LocalTime(kFirstDay + day, minute); now += kStep) world.tick();
            player.visit();
        }
        days.push_back(player.endDay());
        for (; now < PYX::LocalTime(kFirstDay + day + 1, 0); now += kStep) world.tick();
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
    template <class Value>
    void panel(const char* title, double top, double step, double most, Value value,
               const std::vector<Player::Day>& free, const std::vector<Player::Day>& paying) {
        constexpr double kHeight = 260;
        const auto y = [&](double number) { return top + kHeight * (1 - number / most); };
        drawing_.text({20, top - 6}, title, 16);
        for (double rule = 0; rule <= most; rule += step) {
            drawing_.line({{x(0), y(rule)}, {x(kDays), y(rule)}}, "#2b4150");
            drawing_.text({x(0) - 8, y(rule) + 5}, std::to_string(int(rule)), 13, "#8fb3c0", "end");
        }
        for (const auto& [days, colour] : {std::pair{&paying, kPays}, {&free, kFree}}) {
            std::vector<Drawing::Point> line;
            for (size_t day = 0; day < days->size(); ++day)
                line.push_back({x(double(day) + 1), y(value((*days)[day]))});
            drawing_.line(line, colour, 3);
        }
        writeNames(y(value(paying.back())), y(value(free.back())));
    }
    void save(const std::string& file) const { drawing_.save(file); }

private:
    static constexpr const char *kPays = "#f0c060", *kFree = "#7fd0c0";

    /** Writes the names at the ends of both lines, or apart from each other if these are close. */
    void writeNames(double pays, double free) {
        constexpr double kLine = 16, kHalfLetter = 5;
        const double move = std::max(0.0, kLine - std::abs(free - pays)) / 2;
        const double down = pays > free ? move : -move;
        drawing_.text({x(kDays) + 8, pays + down + kHalfLetter}, "付费", 14, kPays);
        drawing_.text({x(kDays) + 8, free - down + kHalfLetter}, "不付费", 14, kFree);
    }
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
        printf("\n");
    }
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fprintf(stderr, "usage: play_month PACKAGE_ASSETS_FOLDER PICTURE\n");
        return 2;
    }
    Hollowmere::ReadDataFrom(arguments[1]);
    Hollowmere::theAtt.Reload(true, true, true);
    Hollowmere::theAtt.LoadAllAttribute();
    const auto free = Play(false), paying = Play(true);
    Print("free", free);
    Print("pays", paying);
    Chart chart;
    chart.panel(
        "等级", 40, 10, 70, [](const auto& day) { return double(day.level); }, free, paying);
    const double most = std::ceil(std::max(free.back().power, paying.back().power) / 2000.0) * 2000;
    chart.panel(
        "战力", 350, 2000, most, [](const auto& day) { return double(day.power); }, free, paying);
    chart.save(arguments[2]);
}
