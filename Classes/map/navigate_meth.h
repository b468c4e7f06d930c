#pragma once

#include "engine/geometry.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Hollowmere {

class WalkTile;

/** Finds ways over the open tiles of a walk mask.
 *
 * A way leads from tile to tile through the middles of the edges between them, and is straightened
 * afterwards. All points are in tile units. Open tiles that hang together are a group; regions of a
 * few tiles belong to none, and no way leads from one group into another. Searches leave their
 * marks in the grid, so it serves one at a time. */
class NavigateMeth {
public:
    struct Location {
        int32_t cell = 0;
        pane::Vec2 point;
    };
    struct PathNode {
        pane::Vec2 point;
        int32_t edge = kNone; // on which it lies; none for the two ends
    };
    enum Result {
        kNoWay = 0,
        kArrives = 1,
        kComesNear = -1,
    };

    void Build(const WalkTile& mask);
    void FinalCleanup();
    /** The tile under the point, or the nearest one of a point outside. */
    Location Pick(pane::Vec2 point) const;
    /** The same location when its tile is open, else the middle of the nearest open tile. */
    Location PickOpen(const Location& location) const;
    /** A search ends when `capacity` edges wait to be looked at; then the way leads to the nearest
     *  place that was reached. Without a grid every way is free. */
    Result FindPath(const Location& start, const Location& goal, uint32_t capacity);
    /** Pulls the way tight, a little more with each pass. */
    void BeautifyPath(uint32_t passes);
    /** What was found last, from the goal back to the start. */
    const std::vector<PathNode>& path() const { return path_; }

private:
    static constexpr int32_t kNone = -1;

    struct Cell {
        bool blocked = true;
        int32_t group = kNone;
        uint32_t search = 0; // the last one that came here
    };
    struct Edge {
        pane::Vec2 middle;
        uint32_t search = 0;
        int32_t parent = kNone; // none when the search came from its start
        float travelled = 0;
    };
    struct Open {
        float estimate;
        float toGoal;
        int32_t edge;
    };

    // Cell i has its bottom edge at 2i and its left edge at 2i + 1. A frame of blocked cells around
    // the tiles stands for the end of the grid.
    int32_t cellAt(int32_t column, int32_t row) const { return (row + 1) * stride_ + column + 1; }
    /** Bottom, left, right, top. */
    std::array<int32_t, 4> edgesOf(int32_t cell) const {
        return {2 * cell, 2 * cell + 1, 2 * cell + 3, 2 * (cell + stride_)};
    }
    /** Below or left of the edge, and above or right of it. */
    std::array<int32_t, 2> cellsOf(int32_t edge) const {
        return {edge / 2 - (edge % 2 == 0 ? stride_ : 1), edge / 2};
    }
    /** From the middle of the edge to its end. */
    static pane::Vec2 halfOf(int32_t edge) {
        return edge % 2 == 0 ? pane::Vec2{0.5f, 0} : pane::Vec2{0, 0.5f};
    }
    void formGroups();
    void beginSearch();
    /** Whether there was room for all of them. */
    bool openEdges(int32_t cell, int32_t parent, uint32_t capacity);
    void tracePath(int32_t edge);

    int32_t columns_ = 0, rows_ = 0;
    int32_t stride_ = 0; // from a cell to the one above it
    std::vector<Cell> cells_;
    std::vector<Edge> edges_;
    std::vector<Open> open_; // the best estimate last
    std::vector<PathNode> path_;
    uint32_t search_ = 0;
    Location start_, goal_;
};

} // namespace Hollowmere
