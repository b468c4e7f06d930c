#include "Classes/map/navigate_meth.h"
#include "tests/support/walk_map.h"

#include <cmath>
#include <gtest/gtest.h>
#include <limits>

using namespace Hollowmere;
using pane::Vec2;

namespace {

using Picture = std::vector<std::string>;

std::string MaskText(const WalkTile& mask) {
    std::string text;
    for (uint32_t i = 0; i < mask.columns() * mask.rows(); ++i)
        text += mask.get_Mask(i) ? '#' : '.';
    return text;
}

TEST(WalkMask, KeepsTheCommonPartWhenItIsResized) {
    WalkTile& mask = *WalkMap({"..#", "#.."});
    EXPECT_EQ(MaskText(mask), "#....#");
    mask.setTiles(3, 2, false);
    EXPECT_EQ(MaskText(mask), "#....#") << "the size is unchanged";
    mask.setTiles(4, 3, true);
    EXPECT_EQ(MaskText(mask), "#.....#.....");
    mask.setTiles(4, 1, false);
    EXPECT_EQ(MaskText(mask), "....");
    mask.cleanup();
    EXPECT_EQ(mask.columns(), 0u);
}

TEST(WalkMask, ReadsItsOwnOutput) {
    const Picture picture(7, "#..#.#..#");
    pyx_singlebyte::XmlNode node;
    const WalkTile& mask = *WalkMap(picture);
    WalkMap(picture)->SerializeXml(node, 0);
    WalkTile& read = *WalkMap({"###"});
    read.SerializeXml(node, 1);
    EXPECT_EQ(MaskText(read), MaskText(mask));
}

TEST(WalkMask, ReadsIncompleteFiles) {
    const struct {
        const char *file, *mask;
    } cases[] = {
        {"<walktile Width='4' Height='1'/>", "...."},
        {"<walktile Width='20' Height='2'>/w==</walktile>",
         "########................................"},
        {"<walktile Width='2' Height='1'>/////////////w==</walktile>", "##"},
        {"<walktile Height='9'>/w==</walktile>", ""},
    };
    WalkTile& mask = *WalkMap({"####"});
    for (const auto& [file, expected] : cases) {
        pyx_singlebyte::XmlParse document;
        ASSERT_TRUE(document.Parse(file));
        mask.SerializeXml(document, 1);
        EXPECT_EQ(MaskText(mask), expected) << file;
    }
    mask.setTiles(~0u, 65536, false);
    EXPECT_EQ(mask.columns(), WalkTile::kMostOnASide);
    EXPECT_FALSE(mask.get_Mask(mask.columns() * mask.rows() - 1));

    EXPECT_EQ(WalkTile::tilesAlong(1290), 40u);
    EXPECT_EQ(WalkTile::tilesAlong(1e30f), WalkTile::kMostOnASide);
    for (const float none : {-64.f, 31.f, std::nanf(""), std::numeric_limits<float>::infinity()})
        EXPECT_EQ(WalkTile::tilesAlong(none), 0u) << none;
}

/** The middle of the tile with that letter. */
Vec2 Find(const Picture& picture, char letter) {
    for (size_t row = 0; row < picture.size(); ++row)
        if (const size_t column = picture[row].find(letter); column != std::string::npos)
            return {float(column) + 0.5f, float(picture.size() - row) - 0.5f};
    return {};
}

/** Returns the length of the path, and fails if it crosses a blocked tile. */
float Walk(const std::vector<NavigateMeth::PathNode>& path, const Picture& picture) {
    float length = 0;
    for (size_t i = 1; i < path.size(); ++i) {
        const Vec2 from = path[i - 1].point, step = path[i].point - from;
        length += step.length();
        for (float part = 0.01f; part < 1; part += 0.01f) {
            const Vec2 at = from + step * part;
            const char tile = picture[picture.size() - 1 - size_t(at.y)][size_t(at.x)];
            if (tile == '#') ADD_FAILURE() << "walks into " << at.x << "," << at.y;
        }
    }
    return length;
}

TEST(Navigation, FindsPaths) {
    const struct {
        const char* what;
        Picture picture;
        NavigateMeth::Result result;
        float length; // upper limit: the length of the shortest path
        uint32_t capacity = 512;
    } cases[] = {
        {"open", {"......G", ".......", ".......", "S......"}, NavigateMeth::kArrives, 6.75f},
        {"around a wall",
         {"...#...", ".S.#.G.", "...#...", "...#...", "......."},
         NavigateMeth::kArrives,
         7.6f},
        {"no group", {"########", "#S....G#", "########"}, NavigateMeth::kArrives, 5.01f},
        {"an island, one tile too small for a group",
         {"........#....", "........#....", "...S....#.G..", "........#...."},
         NavigateMeth::kComesNear,
         4.6f},
        {"another group",
         {"........#.....", "........#.....", "...S....#.G...", "........#....."},
         NavigateMeth::kComesNear,
         4.6f},
        {"no room to search",
         {"S........", ".........", ".........", "........G"},
         NavigateMeth::kComesNear,
         9,
         12},
        {"the same tile", {"S"}, NavigateMeth::kArrives, 0},
    };
    for (const auto& c : cases) {
        NavigateMeth grid;
        grid.Build(*WalkMap(c.picture));
        const Vec2 start = Find(c.picture, 'S');
        const Vec2 goal = c.picture.size() == 1 ? start : Find(c.picture, 'G');
        ASSERT_EQ(grid.FindPath(grid.Pick(start), grid.Pick(goal), c.capacity), c.result) << c.what;
        grid.BeautifyPath(3);
        EXPECT_EQ(grid.path().back().point, start) << c.what;
        EXPECT_EQ(grid.path().front().point == goal, c.result == NavigateMeth::kArrives) << c.what;
        EXPECT_LE(Walk(grid.path(), c.picture), c.length) << c.what;
    }
}

TEST(Navigation, StopsAtWalls) {
    const Picture picture = {"......", "..##..", "..##..", "......"};
    NavigateMeth grid;
    grid.Build(*WalkMap(picture));
    const auto outside = grid.Pick({-3, 99});
    EXPECT_EQ(outside.cell, grid.Pick({0.5f, 3.5f}).cell);
    const auto wall = grid.Pick({2.5f, 2.5f});
    EXPECT_EQ(grid.FindPath(outside, wall, 512), NavigateMeth::kComesNear);
    EXPECT_LT((grid.path()[0].point - wall.point).length(), 1.5f);

    grid.Build(*WalkMap({"###", "###", "###"}));
    EXPECT_EQ(grid.FindPath(grid.Pick({1, 1}), grid.Pick({2, 2}), 512), NavigateMeth::kNoWay);

    grid.FinalCleanup();
    EXPECT_EQ(grid.FindPath(grid.Pick({1, 1}), grid.Pick({9, 9}), 512), NavigateMeth::kArrives)
        << "a map without a mask is open";
}

} // namespace
