/*
 * Searches a tile grid for a path by the A* method, with the edges between tiles as its steps.
 * Build copies the walk mask into a bordered grid and numbers the connected regions; Pick and
 * PickOpen turn points into locations on that grid. FindPath opens the edges around the cells it
 * reaches, takes the most promising one next and follows the parent links back to fill path_,
 * whose points BeautifyPath then moves along their edges. Locations hold cell indices, so they
 * lose their meaning when the grid is built again.
 */
#include "Classes/map/navigate_meth.h"

#include "Classes/map/walk_tile.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Hollowmere {

using pane::Vec2;

static float dot(Vec2 a, Vec2 b) {
    return a.x * b.x + a.y * b.y;
}
static float distance(Vec2 a, Vec2 b) {
    return std::sqrt(dot(a - b, a - b));
}

void NavigateMeth::Build(const WalkTile& mask) {
    // Also resets the search counter and the path, so no mark of the old grid carries over.
    FinalCleanup();
    columns_ = int32_t(mask.columns());
    rows_ = int32_t(mask.rows());
    if (columns_ == 0 || rows_ == 0) return;
    // One border cell on either side. With 3 columns the stride is 5, so tile (0, 0) is cell 6
    // with the edges 12, 13, 15 and 22.
    stride_ = columns_ + 2;
    cells_.resize(size_t(stride_) * size_t(rows_ + 2));
    edges_.resize(cells_.size() * 2);
    for (int32_t row = 0; row < rows_; ++row)
        for (int32_t column = 0; column < columns_; ++column) {
            const int32_t cell = cellAt(column, row);
            cells_[size_t(cell)].blocked = mask.get_Mask(uint32_t(column + row * columns_));
            for (const int32_t edge : {2 * cell, 2 * cell + 1})
                edges_[size_t(edge)].middle = Vec2{float(column), float(row)} + halfOf(edge);
        }
    formGroups();
}

void NavigateMeth::FinalCleanup() {
    *this = NavigateMeth();
}

void NavigateMeth::formGroups() {
    constexpr size_t kSmallestGroup = 17;
    std::vector<bool> seen(cells_.size());
    std::vector<int32_t> region;
    int32_t groups = 0;
    for (int32_t seed = 0; seed < int32_t(cells_.size()); ++seed) {
        region.clear();
        const auto add = [&](int32_t cell) {
            if (cells_[size_t(cell)].blocked || seen[size_t(cell)]) return;
            seen[size_t(cell)] = true;
            region.push_back(cell);
        };
        add(seed);
        // The region doubles as the queue of the flood fill. It grows while it is read, so it is
        // walked by index; iterators would become invalid.
        for (size_t i = 0; i < region.size(); ++i)
            for (const int32_t edge : edgesOf(region[i]))
                for (const int32_t cell : cellsOf(edge)) add(cell);
        if (region.size() < kSmallestGroup) continue;
        for (const int32_t cell : region) cells_[size_t(cell)].group = groups;
        ++groups;
    }
}

NavigateMeth::Location NavigateMeth::Pick(Vec2 point) const {
    const auto tile = [](float position, int32_t count) {
        // Cuts off the fraction and limits the result to the grid: with 10 columns, 3.6 gives 3,
        // 12.5 gives 9 and -2 gives 0.
        return position > 0 ? int32_t(std::min(position, float(count - 1))) : 0;
    };
    if (cells_.empty()) return {kNone, point};
    return {cellAt(tile(point.x, columns_), tile(point.y, rows_)), point};
}

NavigateMeth::Location NavigateMeth::PickOpen(const Location& location) const {
    if (location.cell == kNone || !cells_[size_t(location.cell)].blocked) return location;
    Location nearest = location;
    float nearestDistance = std::numeric_limits<float>::max();
    for (int32_t row = 0; row < rows_; ++row)
        for (int32_t column = 0; column < columns_; ++column) {
            const int32_t cell = cellAt(column, row);
            const Vec2 middle{float(column) + 0.5f, float(row) + 0.5f};
            const float away = distance(middle, location.point);
            // Tiles without a group are blocked or in a region of 16 tiles or fewer. If no tile
            // has a group, the blocked location itself is returned.
            if (cells_[size_t(cell)].group == kNone || away >= nearestDistance) continue;
            nearest = {cell, middle};
            nearestDistance = away;
        }
    return nearest;
}

void NavigateMeth::beginSearch() {
    open_.clear();
    // A new number makes the old marks stale without touching the grid. When it wraps to 0, the
    // marks are cleared, because 0 stands for never reached.
    if (++search_ != 0) return;
    for (Cell& cell : cells_) cell.search = 0;
    for (Edge& edge : edges_) edge.search = 0;
    search_ = 1;
}

bool NavigateMeth::openEdges(int32_t cell, int32_t parent, uint32_t capacity) {
    const Vec2 from = parent == kNone ? start_.point : edges_[size_t(parent)].middle;
    const float travelled = parent == kNone ? 0 : edges_[size_t(parent)].travelled;
    for (const int32_t index : edgesOf(cell)) {
        // A capacity of 5 lets four edges wait; adding the fourth already makes the method return
        // false.
        if (open_.size() + 1 >= capacity) return false; // +1 for the start
        if (cells_[size_t(index / 2)].blocked) continue;
        Edge& edge = edges_[size_t(index)];
        // An edge keeps the parent and length from its first opening in this search.
        if (edge.search == search_) continue;
        edge.search = search_;
        edge.parent = parent;
        edge.travelled = travelled + distance(edge.middle, from);
        const float toGoal = distance(edge.middle, goal_.point);
        const float estimate = edge.travelled + toGoal;
        // Inserts before equal estimates. The last entry is taken first, so equal ones keep their
        // order.
        const auto place = std::partition_point(
            open_.begin(), open_.end(), [&](const Open& open) { return open.estimate > estimate; });
        open_.insert(place, {estimate, toGoal, index});
    }
    return open_.size() + 1 < capacity;
}

NavigateMeth::Result NavigateMeth::FindPath(const Location& start, const Location& goal,
                                            uint32_t capacity) {
    start_ = start;
    goal_ = goal;
    if (start.cell == goal.cell) {
        path_ = {{goal.point}, {start.point}};
        return kArrives;
    }
    beginSearch();
    cells_[size_t(start.cell)].search = search_;
    const int32_t group = cells_[size_t(start.cell)].group;
    int32_t nearest = kNone;
    float nearestToGoal = std::numeric_limits<float>::max();
    bool hasRoom = openEdges(start.cell, kNone, capacity);
    while (hasRoom && !open_.empty()) {
        const Open best = open_.back();
        open_.pop_back();
        const auto cells = cellsOf(best.edge);
        const bool arrives = cells[0] == goal.cell || cells[1] == goal.cell;
        if (arrives || best.toGoal < nearestToGoal) {
            nearest = best.edge;
            nearestToGoal = best.toGoal;
        }
        if (arrives) {
            if (cells_[size_t(goal.cell)].group != group) break;
            path_ = {{goal.point}};
            tracePath(nearest);
            return kArrives;
        }
        for (const int32_t index : cells) {
            Cell& cell = cells_[size_t(index)];
            if (!hasRoom || cell.blocked || cell.group != group || cell.search == search_) continue;
            cell.search = search_;
            hasRoom = openEdges(index, best.edge, capacity);
        }
    }
    // No edge was taken from the list. path_ still holds the earlier path.
    if (nearest == kNone) return kNoWay;
    path_.clear();
    tracePath(nearest);
    // The last edge may border on a blocked tile, so the end is drawn back halfway: (4.5, 2) after
    // (4, 2.5) becomes (4.25, 2.25).
    path_[0] = {(path_[0].point + path_[1].point) * 0.5f};
    return kComesNear;
}

void NavigateMeth::tracePath(int32_t edge) {
    for (; edge != kNone; edge = edges_[size_t(edge)].parent)
        path_.push_back({edges_[size_t(edge)].middle, edge});
    path_.push_back({start_.point});
}

void NavigateMeth::BeautifyPath(uint32_t passes) {
    for (; passes > 0; --passes)
        for (size_t i = 1; i + 1 < path_.size(); ++i) {
            // The point where the line between both neighbours crosses the edge, if it does.
            const int32_t edge = path_[i].edge;
            const Vec2 before = path_[i - 1].point, middle = edges_[size_t(edge)].middle;
            const Vec2 half = halfOf(edge);
            const Vec2 line = path_[i + 1].point - before, offset = middle - before;
            const float a = dot(half, half), b = dot(half, line), c = dot(line, line);
            // The squared cross product of half and line. Near 0 they are parallel or the line has
            // no length, and there is no single crossing.
            const float area = a * c - b * b;
            if (std::abs(area) < 0.000001f) continue;
            // Position on the edge, from -1 to 1 between its ends. For the middle (1.5, 1) and the
            // neighbours (1.25, 0) and (1.25, 2) it is -0.5, so the point moves to (1.25, 1).
            const float along = (b * dot(line, offset) - c * dot(half, offset)) / area;
            if (along > -0.9999f && along <= 0.9999f) path_[i].point = middle + half * along;
        }
}

} // namespace Hollowmere
