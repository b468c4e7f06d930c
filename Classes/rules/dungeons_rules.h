#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

// A hero's progress on one map: a sorted list with an entry for each battle that was won there. Its
// high half is the battle's number, the BID of who was beaten, and its low half how often it was
// fought today.

namespace Hollowmere {

using DungeonProgress = std::vector<uint32_t>;

constexpr uint32_t kEliteOpen = 0xFFFF; // the number of the entry that opens an elite map
constexpr int32_t kChallengePrice = 20; // ingots, for as many fights as in the morning

constexpr uint32_t BattleOf(uint32_t entry) {
    return entry >> 16;
}
constexpr uint32_t TimesFought(uint32_t entry) {
    return entry & 0xFFFF;
}

/** The battle's entry; null before it was won. */
template <class Progress> // const or not
auto* FindBattle(Progress& progress, uint32_t battle) {
    const auto found =
        std::partition_point(progress.begin(), progress.end(),
                             [battle](uint32_t entry) { return BattleOf(entry) < battle; });
    return found != progress.end() && BattleOf(*found) == battle ? &*found : nullptr;
}

/** Whoever was not beaten yet can always be fought. */
constexpr bool HasChallengeLeft(const uint32_t* entry, uint32_t most) {
    return !entry || TimesFought(*entry) < most;
}

inline bool IsEliteScene(const std::string& scene) {
    return scene.find("2.scene") != std::string::npos;
}
/** "weidu2.scene" of "weidu.scene", or the reverse. Empty for what has no such twin. */
inline std::string TwinScene(const std::string& scene, bool elite) {
    const std::string end = elite ? ".scene" : "2.scene";
    const size_t place = scene.find(end);
    return place == std::string::npos ? ""
                                      : scene.substr(0, place) + (elite ? "2.scene" : ".scene");
}

} // namespace Hollowmere
