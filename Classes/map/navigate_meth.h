#pragma once

#include "engine/geometry.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Hollowmere {

class WalkTile;

/** Finds paths over the open tiles of a walk mask.
 *
 *  A path leads from tile to tile through the middles of their common edges and is straightened
 *  afterwards. All points are in tile units. Connected open tiles form a group; regions of a few
 *  tiles belong to no group, and no path leads from one group to another. A search writes marks
 *  into the grid, so only one search can run at a time. */
class NavigateMeth {
public:
    struct Location {
        int32_t cell = 0;
        pane::Vec2 point;
    };
    struct PathNode {
        pane::Vec2 point;
        int32_t edge = kNone; // the edge on which the point lies; none for both ends
    };
    enum Result {
        kNoWay = 0,
        kArrives = 1,
        kComesNear = -1,
    };

    void Build(const WalkTile& mask);
    void FinalCleanup();
    /** The tile at the point, or the nearest tile for a point outside. */
    Location Pick(pane::Vec2 point) const;
    /** The location itself when its tile is open, else the middle of the nearest open tile. */
    Location PickOpen(const Location& location) const;
    /** The search stops when `capacity` edges are waiting; the path then leads to the nearest place
     *  that was reached. Without a grid every path is free. */
    Result FindPath(const Location& start, const Location& goal, uint32_t capacity);
    /** Straightens the path, a little more with each pass. */
    void BeautifyPath(uint32_t passes);
    /** The path that was found last, from the goal back to the start. */
    const std::vector<PathNode>& path() const { return path_; }

private:
    static constexpr int32_t kNone = -1;

    struct Cell {
        bool blocked = true;
        int32_t group = kNone;
        uint32_t search = 0; // number of the last search that reached it
    };
    struct Edge {
        pane::Vec2 middle;
        uint32_t search = 0;
        int32_t parent = kNone; // none when the search reached it directly from the start
        float travelled = 0;
    };
    struct Open {
        float estimate;
        float toGoal;
        int32_t edge;
    };

    // Cell i has its bottom edge at 2i and its left edge at 2i + 1. A border of blocked cells
    // surrounds the tiles.
    int32_t cellAt(int32_t column, int32_t row) const { return (row + 1) * stride_ + column + 1; }
    /** The edges in the order bottom, left, right, top. */
    std::array<int32_t, 4> edgesOf(int32_t cell) const {
        return {2 * cell, 2 * cell + 1, 2 * cell + 3, 2 * (cell + stride_)};
    }
    /** The cell below or left of the edge, and the cell above or right of it. */
    std::array<int32_t, 2> cellsOf(int32_t edge) const {
        return {edge / 2 - (edge % 2 == 0 ? stride_ : 1), edge / 2};
    }
    /** The vector from the middle of the edge to its end. */
    static pane::Vec2 halfOf(int32_t edge) {
        return edge % 2 == 0 ? pane::Vec2{0.5f, 0} : pane::Vec2{0, 0.5f};
    }
    void formGroups();
    void beginSearch();
    /** Returns false when `capacity` was reached. */
    bool openEdges(int32_t cell, int32_t parent, uint32_t capacity);
    void tracePath(int32_t edge);

    int32_t columns_ = 0, rows_ = 0;
    int32_t stride_ = 0; // difference between the index of a cell and that of the cell above it
    std::vector<Cell> cells_;
    std::vector<Edge> edges_;
    std::vector<Open> open_; // sorted; the best estimate is last
    std::vector<PathNode> path_;
    uint32_t search_ = 0;
    Location start_, goal_;
};

} // namespace Hollowmere
