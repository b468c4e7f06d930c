// measure_strength PACKAGE_FOLDER STRENGTH_FILE
// lets ten kinds of heroes, from careless to thorough ones, fight against all monsters. It writes
// the power with which nine of ten fights are won, which the game recommends; ../tables reads this
// file. The report shows how often careless, careful and thorough heroes of that level win.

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

constexpr int kFights = 10, kMostLevel = 100, kThreads = 3;

struct Sample {
    int32_t power;
    int won;
};

struct Result {
    int32_t power = 0;
    std::array<int, 3> won{}; // wins in 30 fights: careless, careful, thorough
};

/** Rounds to the precision that players see. */
int32_t Rounded(double power) {
    const double unit = std::max(10.0, std::pow(10, std::floor(std::log10(power)) - 1));
    return int32_t(std::ceil(power / unit) * unit);
}

/** The lowest power with which heroes of similar strength win nine of ten fights. */
int32_t WhoWins(std::vector<Sample> samples) {
    constexpr size_t kAlike = 6;
    std::ranges::sort(samples, std::greater(), &Sample::power);
    int32_t power = samples.front().power;
    for (size_t i = 0; i + kAlike <= samples.size(); ++i) {
        int won = 0;
        for (size_t j = i; j < i + kAlike; ++j) won += samples[j].won;
        if (won < 9 * kFights * int(kAlike) / 10) break;
        power = samples[i + kAlike / 2].power;
    }
    return power;
}

Result Measure(Heroes& heroes, const Encounter& encounter) {
    Result result;
    std::vector<Sample> samples;
    for (int level = encounter.level, best = 0; best < 3 * kFights && level <= kMostLevel;
         level += best ? 4 : 12) {
        best = 0;
        for (int care = kCareless; care <= kThorough; ++care)
            for (int profession = 1; profession <= 3; ++profession) {
                const PreparedTeam team = heroes.For(encounter, profession, level, care);
                const int won = Victories(team, encounter, kFights);
                samples.push_back({team.power, won});
                if (care == kThorough) best += won;
                if (level == encounter.level && care == kCareless) result.won[0] += won;
                if (level == encounter.level && care == kCareful) result.won[1] += won;
                if (level == encounter.level && care == kThorough) result.won[2] += won;
            }
    }
    result.power = Rounded(WhoWins(samples));
    return result;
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
               results[i].won[2], 3 * kFights);
    }
    printf("power by level: careless, careful, thorough\n");
    for (int level = 5; level <= kMostLevel; level += 5)
        printf("%3d %6d %6d %6d\n", level, heroes.Get(1, level, kCareless).power,
               heroes.Get(1, level, kCareful).power, heroes.Get(1, level, kThorough).power);
    return file.flush() ? 0 : 1;
}
