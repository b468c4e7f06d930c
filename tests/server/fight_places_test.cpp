/*
 * Checks where fighters stand on the stage, measured in columns of the formation grid. One test
 * sets up whole teams and compares each pair of bodies; the other lets a lone hero approach each
 * opponent in turn and then compares him with the whole team. Bodies are numbered in the order in
 * which they enter.
 */
#include "server/fight_places.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <vector>

using namespace peers;

/** In a crowd, the player must see who is struck. */
TEST(FightPlacesTest, LeavesTheFacesOfACrowdFree) {
    const std::vector<FightPlaces::Body> teams[] = {
        {{0, false}, {1, false}, {2, false}, {4, true}, {6, false}, {8, false}}, // a lord's guards
        {{0, false}, {1, false}, {2, false}, {3, false}, {4, false}, {5, false}},
        {{0, true}, {1, true}, {2, true}}};
    for (const auto& team : teams) {
        FightPlaces places;
        places.enter(1, team);
        for (size_t one = 0; one < team.size(); ++one) {
            const auto [x, y] = places.at(one);
            constexpr double kColumn = Hollowmere::FormationRules::kGrid;
            EXPECT_GT(x / kColumn, 5) << "the middle stays free for those who strike";
            EXPECT_LT(x / kColumn, 8.6) << "the stage ends there";
            for (size_t other = one + 1; other < team.size(); ++other) {
                const auto [otherX, otherY] = places.at(other);
                const double across = std::abs(x - otherX) / kColumn,
                             deep = std::abs(y - otherY) / kColumn;
                // Describes a diamond around each body. At the same depth two bodies need more
                // than 0.55 columns between them, straight behind each other more than 2.8; at
                // 0.275 across, 1.4 in depth is the limit.
                EXPECT_GT(across / 0.55 + deep / 2.8, 1) << one << " and " << other;
            }
        }
    }
}

/** Also where a leader stands before the one who is struck. */
TEST(FightPlacesTest, StrikersCoverNobody) {
    const std::vector<FightPlaces::Body> hero{{5, false}},
        team{{0, false}, {1, true}, {2, false}, {4, false}};
    // Number 0 is the hero, who entered first, so the opponents are 1 to 4. Fresh places for each
    // target let him start from his own again.
    for (size_t target = 1; target <= team.size(); ++target) {
        FightPlaces places;
        places.enter(0, hero);
        places.enter(1, team);
        // The last argument counts down to 1, and positions are compared after the final step.
        for (int steps = 6; steps > 0; --steps) places.approach(0, target, steps);
        for (size_t other = 1; other <= team.size(); ++other) {
            constexpr double kColumn = Hollowmere::FormationRules::kGrid;
            const double across = std::abs(places.at(0).x - places.at(other).x) / kColumn,
                         deep = std::abs(places.at(0).y - places.at(other).y) / kColumn;
            // The one who is struck is checked like his neighbours, with a slightly wider diamond.
            EXPECT_GT(across / 0.7 + deep / 2.5, 1) << target << " is struck before " << other;
        }
    }
}
