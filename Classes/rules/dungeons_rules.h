#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

// A hero's progress on one map: a sorted list with an entry for each battle won there. The high
// half of an entry is the battle's number (the BID of the enemy), the low half is the number of
// fights today.

namespace Hollowmere {

using DungeonProgress = std::vector<uint32_t>;

constexpr uint32_t kEliteOpen = 0xFFFF; // the number of the entry that opens an elite map
constexpr int32_t kChallengePrice = 20; // ingots that reset the number of fights today

constexpr uint32_t BattleOf(uint32_t entry) {
    return entry >> 16;
}
constexpr uint32_t TimesFought(uint32_t entry) {
    return entry & 0xFFFF;
}

/** The battle's entry; null if it was never won. */
template <class Progress> // const or not
auto* FindBattle(Progress& progress, uint32_t battle) {
    const auto found =
        std::partition_point(progress.begin(), progress.end(),
                             [battle](uint32_t entry) { return BattleOf(entry) < battle; });
    return found != progress.end() && BattleOf(*found) == battle ? &*found : nullptr;
}

/** A battle that was never won can always be fought. */
constexpr bool HasChallengeLeft(const uint32_t* entry, uint32_t most) {
    return !entry || TimesFought(*entry) < most;
}

constexpr int ChallengesLeft(const uint32_t* entry, uint32_t most) {
    if (!HasChallengeLeft(entry, most)) return 0;
    return entry ? int(most - TimesFought(*entry)) : INT32_MAX;
}

inline bool IsEliteScene(const std::string& scene) {
    return scene.find("2.scene") != std::string::npos;
}
/** Returns "weidu2.scene" for "weidu.scene", or the reverse. Empty for a map without a twin. */
inline std::string TwinScene(const std::string& scene, bool elite) {
    const std::string end = elite ? ".scene" : "2.scene";
    const size_t place = scene.find(end);
    return place == std::string::npos ? ""
                                      : scene.substr(0, place) + (elite ? "2.scene" : ".scene");
}

} // namespace Hollowmere
