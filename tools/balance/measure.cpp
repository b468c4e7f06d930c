// measure_strength PACKAGE_FOLDER STRENGTH_FILE
// lets ten kinds of heroes, from careless to thorough ones, fight against all monsters, and also
// beginners with new companions. It writes the power with which nine of ten fights are won, which
// the game recommends; ../tables reads this file.
// The report shows how often careless, careful and thorough heroes of that level win.

#include "Classes/att/attribute_content.h"
#include "framework/data_folder.h"
#include "tools/balance/encounters.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <numeric>
#include <thread>

namespace {

constexpr int kFights = 10, kProfessions = 3, kMostLevel = 100, kThreads = 3;

struct Result {
    int32_t power = 0;
    std::array<int, 3> won{}; // wins in 30 fights: careless, careful, thorough
};

/** Rounds up by at most a twentieth. Players see large numbers in units of ten thousand. */
int32_t Rounded(double power) {
    constexpr double kLongest = 99'999, kUnit = 10'000;
    const double digits = std::pow(10, std::floor(std::log10(power)) - 1);
    const double unit = power > kLongest ? kUnit : std::max(10.0, digits / 2);
    return int32_t(std::ceil(power / unit) * unit);
}

/** Heroes of all kinds from that level upwards, and beginners, the weakest first. */
std::vector<PreparedTeam> Challengers(Heroes& heroes, const Encounter& encounter, int lowest) {
    std::vector<PreparedTeam> teams;
    if (lowest == 1 && !encounter.withAllies) teams = heroes.BeginnersFor(encounter);
    for (int level = lowest; level <= kMostLevel; ++level)
        for (int care = kCareless; care <= kThorough; ++care)
            for (int profession = 1; profession <= kProfessions; ++profession)
                teams.push_back(heroes.For(encounter, profession, level, care));
    std::ranges::stable_sort(teams, {}, &PreparedTeam::power);
    return teams;
}

/** Challengers of whom the weakest lose, unless even the weakest of all heroes win. */
std::vector<PreparedTeam> ChallengersFor(Heroes& heroes, const Encounter& encounter) {
    constexpr int kBelow = 4;
    for (int lowest = encounter.level;;) {
        lowest = std::max(1, lowest - kBelow);
        std::vector<PreparedTeam> teams = Challengers(heroes, encounter, lowest);
        if (lowest == 1 || Victories(teams.front(), encounter, kFights) < kFights) return teams;
    }
}

/** The lowest power from which on heroes of about this power win nine of ten fights. All kinds of
 *  them count: the same power wins less with more companions, or with less forging. A little more
 *  power may win less often, so the search goes on well beyond the first success. */
int32_t PowerToWin(const std::vector<PreparedTeam>& teams, const Encounter& encounter) {
    constexpr double kAlike = 1.05, kBeyond = 1.3;
    std::vector<int> won{0}; // by all teams before that one
    size_t enough = 0;
    for (size_t i = 0, first = 0, end = 0; i + 1 < teams.size(); ++i) {
        const double power = teams[i].power;
        if (power > kBeyond * teams[enough].power) break;
        while (teams[first].power * kAlike < power) ++first;
        for (; end < teams.size() && teams[end].power <= power * kAlike; ++end)
            won.push_back(won.back() + Victories(teams[end], encounter, kFights));
        if (10 * (won[end] - won[first]) < 9 * kFights * int(end - first)) enough = i + 1;
    }
    return teams[enough].power;
}

/** Raises the power above that of each beginner's team that would reach it and still lose more than
 *  one fight in five. */
int32_t AboveLosingBeginners(int32_t power, const Heroes& heroes, const Encounter& encounter) {
    constexpr int kTrials = 12 * kFights; // a single team decides, so its luck must count less
    for (const PreparedTeam& team : heroes.BeginnersFor(encounter))
        if (team.power >= power && 5 * Victories(team, encounter, kTrials) < 4 * kTrials)
            power = team.power + 1;
    return power;
}

Result Measure(Heroes& heroes, const Encounter& encounter) {
    const auto wonBy = [&](int care) {
        int won = 0;
        for (int profession = 1; profession <= kProfessions; ++profession)
            won += Victories(heroes.For(encounter, profession, encounter.level, care), encounter,
                             kFights);
        return won;
    };
    const int32_t power = PowerToWin(ChallengersFor(heroes, encounter), encounter);
    return {Rounded(encounter.withAllies ? power : AboveLosingBeginners(power, heroes, encounter)),
            {wonBy(kCareless), wonBy(kCareful), wonBy(kThorough)}};
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fprintf(stderr, "usage: measure_strength PACKAGE_FOLDER STRENGTH_FILE\n");
        return 2;
    }
    const std::string package = arguments[1];
    Hollowmere::ReadDataFrom(package + "/assets");
    Hollowmere::theAtt.Reload(true, true, true);
    Hollowmere::theAtt.LoadAllAttribute();
    const std::vector<Encounter> all = AllEncounters(package + "/placements.xml");
    std::vector<Result> results(all.size());
    Heroes heroes;
    std::atomic<size_t> next = 0;
    {
        std::vector<std::jthread> threads;
        for (int i = 0; i < kThreads; ++i)
            threads.emplace_back([&] {
                for (size_t at; (at = next++) < all.size();) results[at] = Measure(heroes, all[at]);
            });
    }
    std::ofstream file(arguments[2]);
    file << "# 打赢十次里的九次，要多强。由 ../balance 让十种守灯人打出来，不用手改。\n";
    for (size_t i = 0; i < all.size(); ++i) {
        file << all[i].name << ' ' << results[i].power << '\n';
        printf("%-32s level %2d power %6d won %2d %2d %2d of %d\n", all[i].name.c_str(),
               all[i].level, results[i].power, results[i].won[0], results[i].won[1],
               results[i].won[2], kProfessions * kFights);
    }
    printf("power by level: careless, careful, thorough\n");
    for (int level = 5; level <= kMostLevel; level += 5)
        printf("%3d %6d %6d %6d\n", level, heroes.Get(1, level, kCareless).power,
               heroes.Get(1, level, kCareful).power, heroes.Get(1, level, kThorough).power);
    return file.flush() ? 0 : 1;
}
