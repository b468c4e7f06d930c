/*
 * Times the search for a hundred ways on a generated town map, with NavigateMeth and with a plain
 * A* over tiles. Both sides construct their own Town, which comes out the same because its random
 * numbers have a fixed seed. Maps and grids are prepared before the timed loops. A row reports an
 * error unless the last iteration found a way for all pairs.
 */
#include "Classes/map/navigate_meth.h"
#include "benchmarks/row.h"
#include "tests/support/walk_map.h"

#include <algorithm>
#include <cmath>
#include <queue>
#include <random>

namespace {

using namespace Hollowmere;

constexpr int kSide = 180;
constexpr int kWays = 100;

/** The walk mask of a town with houses and lanes, and pairs of points in the lanes. */
struct Town {
    // A number can't become a string, so the braces choose the constructor with a count: 180 rows
    // of 180 free tiles.
    std::vector<std::string> picture{kSide, std::string(kSide, '.')};
    std::vector<std::pair<pane::Vec2, pane::Vec2>> ways;

    Town() {
        std::mt19937 random(7);
        const auto below = [&](int count) { return int(random() % unsigned(count)); };
        for (int row = 4; row < kSide - 10; row += 12)
            for (int column = 4; column < kSide - 10; column += 12) {
                // Houses begin at 4, 16, 28 and so on, and are 4 to 7 tiles long on each side.
                // They cover at most the remainders 4 to 10 of a division by 12, which leaves
                // lanes of five tiles or more.
                const int width = 4 + below(4), height = 4 + below(4);
                for (int i = 0; i < height; ++i)
                    std::fill_n(picture[size_t(row + i)].begin() + column, width, '#');
            }
        const auto place = [&] {
            // The height is a multiple of 12 plus half a tile. Counted from the last row of the
            // picture, as SearchPlainly does, height 12 is row 179 - 12 = 167, whose remainder by
            // 12 is 11: a lane, whatever the column.
            return pane::Vec2{float(below(kSide)) + 0.5f, float(below(kSide / 12) * 12) + 0.5f};
        };
        for (int i = 0; i < kWays; ++i) ways.emplace_back(place(), place());
    }
};

void FindWays(benchmark::State& state) {
    const Town town;
    NavigateMeth grid;
    grid.Build(*WalkMap(town.picture));
    int arrived = 0;
    for (auto _ : state) {
        arrived = 0;
        for (const auto& [start, goal] : town.ways) {
            arrived += grid.FindPath(grid.Pick(start), grid.Pick(goal), 1 << 20) == 1;
            grid.BeautifyPath(3);
            benchmark::DoNotOptimize(grid.path().data());
        }
    }
    if (arrived != kWays) state.SkipWithError("lost its way");
}

/** The reference: A* from tile to tile, with std::priority_queue. */
void SearchPlainly(benchmark::State& state) {
    const Town town;
    const auto tileOf = [](pane::Vec2 point) { return int(point.y) * kSide + int(point.x); };
    std::string open;
    // Rows are joined from last to first, so that y grows upwards from the bottom line of the
    // picture.
    for (auto row = town.picture.rbegin(); row != town.picture.rend(); ++row) open += *row;
    int arrived = 0;
    for (auto _ : state) {
        arrived = 0;
        for (const auto& way : town.ways) {
            const pane::Vec2 start = way.first, goal = way.second;
            std::vector<float> travelled(open.size(), INFINITY);
            std::vector<int> parent(open.size(), -1);
            std::priority_queue<std::pair<float, int>> queue; // estimates are negated
            const int wanted = tileOf(goal);
            travelled[size_t(tileOf(start))] = 0;
            queue.emplace(0.f, tileOf(start));
            // The goal is left in the queue when it comes to the top, so a queue that isn't empty
            // afterwards means that a way was found.
            while (!queue.empty() && queue.top().second != wanted) {
                const int tile = queue.top().second, column = tile % kSide, row = tile / kSide;
                queue.pop();
                const auto visit = [&](int otherColumn, int otherRow) {
                    // One check of the smaller and the larger number covers both coordinates,
                    // because the map is square.
                    if (std::min(otherColumn, otherRow) < 0 ||
                        std::max(otherColumn, otherRow) >= kSide)
                        return;
                    const int other = otherRow * kSide + otherColumn;
                    const float length = travelled[size_t(tile)] + 1;
                    // Only a shorter way updates a tile. Its older entry stays in the queue, but
                    // expanding that later changes nothing, as the neighbours already have lengths
                    // at least as short.
                    if (open[size_t(other)] != '.' || travelled[size_t(other)] <= length) return;
                    travelled[size_t(other)] = length;
                    parent[size_t(other)] = tile;
                    const float x = float(otherColumn) + 0.5f - goal.x;
                    const float y = float(otherRow) + 0.5f - goal.y;
                    // The queue yields the largest number first. A tile after 10 steps with 5 left
                    // in a straight line is stored as -15 and comes before one with -16.
                    queue.emplace(-length - std::sqrt(x * x + y * y), other);
                };
                visit(column, row - 1);
                visit(column - 1, row);
                visit(column + 1, row);
                visit(column, row + 1);
            }
            arrived += !queue.empty();
            benchmark::DoNotOptimize(parent.data());
        }
    }
    if (arrived != kWays) state.SkipWithError("lost its way");
}

const Row kFindingWays("Find 100 ways on a 180 x 180 map", FindWays, "A* with std::priority_queue",
                       SearchPlainly);

} // namespace
