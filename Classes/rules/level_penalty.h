#pragma once

namespace Hollowmere {

/** By how many per cent the player's team hits weaker in a dungeon, because the monsters are levels
 *  ahead of the hero. */
constexpr int LevelPenalty(int monsterLevel, int heroLevel) {
    constexpr int kFair = 2, kEachLevel = 5;
    const int ahead = monsterLevel - heroLevel;
    return ahead > kFair ? ahead * kEachLevel : 0;
}

} // namespace Hollowmere
