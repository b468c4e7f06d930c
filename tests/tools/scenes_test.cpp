/*
 * Checks that the files named by the scenes exist and that the hero can get to the characters. For
 * each scene the test gathers the characters and the mask of blocked tiles from the layers, then
 * floods the open tiles from one starting tile and looks up where the hero would stop. Dungeons
 * start the flood at the first foe, towns and the world map at the hero's birthplace. The path to
 * the assets is relative, so the working folder must be the one that holds package.
 */
#include "framework/base64.h"
#include "framework/xml_document.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace fs = std::filesystem;
using pyx_singlebyte::XmlNode;

static const fs::path assets = "package/assets";

// Tiles as bits, row by row from the lowest bit of the first word; a set bit blocks. With 20
// columns, column 3 of row 2 is bit 43, which is bit 11 of word 1. The sizes are declared before
// words, because its length is computed from them.
struct Mask {
    int columns = 0, rows = 0;
    std::vector<uint32_t> words;

    explicit Mask(const XmlNode& tiles)
        : columns(std::stoi(tiles.FindAttribValue("Width").c_str())),
          rows(std::stoi(tiles.FindAttribValue("Height").c_str())),
          words((columns * rows + 31) / 32) {
        VBase64Coder coder;
        coder.Decode(tiles.get_Text(), uint32_t(tiles.get_Text().GetLength()));
        EXPECT_EQ(coder.DecodedLength(), words.size() * 4);
        memcpy(words.data(), coder.DecodedMessage(),
               std::min<size_t>(coder.DecodedLength(), words.size() * 4));
    }
    bool Open(int column, int row) const {
        const int bit = column + row * columns;
        // The range is tested before the word is read, so callers may ask for tiles beyond the
        // edge.
        return column >= 0 && row >= 0 && column < columns && row < rows &&
               !(words[bit / 32] >> bit % 32 & 1);
    }
    /** All tiles that the hero can reach. */
    std::vector<bool> Reached(int column, int row) const {
        std::vector<bool> reached(size_t(columns * rows));
        std::vector<std::pair<int, int>> next = {{column, row}};
        while (!next.empty()) {
            const auto [x, y] = next.back();
            next.pop_back();
            // Drops walls, tiles beyond the edge and tiles seen before, which is what ends the
            // loop. From a closed starting tile nothing is reached.
            if (!Open(x, y) || reached[x + y * columns]) continue;
            reached[x + y * columns] = true;
            next.insert(next.end(), {{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}});
        }
        return reached;
    }
};

// Moves the position and divides it into tiles of 32: "438;200" with lower 8 and before 118
// becomes column 10, row 6.
static std::pair<int, int> TileOf(const XmlNode& node, const char* attribute, int lower = 0,
                                  int before = 0) {
    float x = 0, y = 0;
    EXPECT_EQ(sscanf(node.FindAttribValue(attribute), "%f;%f", &x, &y), 2);
    return {int((x - before) / 32), int((y - lower) / 32)};
}

/** A particle file names its texture relative to its own folder. */
static void ExpectTexture(const fs::path& file) {
    pyx_singlebyte::XmlParse list;
    ASSERT_TRUE(list.ParseFromFile(file.c_str()));
    const XmlNode* dict = list.FindFirstNode("dict");
    ASSERT_TRUE(dict && !dict->get_Children().empty());
    EXPECT_TRUE(fs::exists(file.parent_path() / dict->FindFirstNode("string")->get_Text().c_str()));
}

/** In a dungeon the hero walks from foe to foe, and to the chest. He waits at the left of each, and
 *  must not stand on water or in the air there. */
static void ExpectWaysBetween(const std::vector<const XmlNode*>& foes, const Mask& mask) {
    constexpr int kBefore = 118, kBelow = 8; // as in DungeonLayer::placeHero
    std::vector<bool> reached;
    for (const XmlNode* foe : foes) {
        const auto [x, y] = TileOf(*foe, "Location", kBelow, kBefore);
        EXPECT_TRUE(mask.Open(x, y)) << "before " << foe->FindAttribValue("BID").c_str();
        // One flood from the first foe is enough, since steps work in both directions: foes it
        // reaches can also reach each other.
        if (reached.empty()) reached = mask.Reached(x, y);
        EXPECT_TRUE(reached[x + y * mask.columns])
            << "no way to " << foe->FindAttribValue("BID").c_str();
    }
}

TEST(Scenes, HaveTheirFilesAndReachableCharacters) {
    int maps = 0;
    for (const auto& file : fs::directory_iterator(assets / "scene")) {
        if (file.path().extension() != ".scene") continue;
        SCOPED_TRACE(file.path());
        ++maps;
        pyx_singlebyte::XmlParse scene;
        ASSERT_TRUE(scene.ParseFromFile(file.path().c_str()));

        // These point into scene, which must live as long as they are used.
        std::vector<const XmlNode*> people;
        std::optional<Mask> mask;
        const auto expectFile = [](const pyx_singlebyte::XString& name) {
            EXPECT_TRUE(name.IsEmpty() || fs::exists(assets / name.c_str())) << name.c_str();
        };
        int cursor = 0;
        while (const XmlNode* layer = scene.FindNextNode(cursor, "Layer")) {
            expectFile(layer->FindAttribValue("Background"));
            if (const XmlNode* tiles = layer->FindFirstNode("walktile")) mask.emplace(*tiles);
            int place = 0;
            while (const XmlNode* shape = layer->FindNextNode(place, "Shape")) {
                const fs::path shown = shape->FindAttribValue("m_strFile").c_str();
                expectFile(shown.c_str());
                if (shown.extension() == ".plist") ExpectTexture(assets / shown);
                if (shape->FindAttrib("Populace")) people.push_back(shape);
            }
        }
        ASSERT_TRUE(mask);
        if (scene.FindAttribValue("Classify") == "3") ExpectWaysBetween(people, *mask);
        // Only towns and the world map have a walking hero.
        if (scene.FindAttribValue("Classify") != "1" && file.path().stem() != "bigmap") continue;
        const auto [column, row] = TileOf(scene, "BornLocation");
        const std::vector<bool> reached = mask->Reached(column, row);
        EXPECT_GT(std::count(reached.begin(), reached.end(), true), 16)
            << "the hero starts inside a wall";
        // The hero stops a little in front of a character, or of the counter between them.
        for (const XmlNode* person : people) {
            const auto stands = [&](int below) {
                const auto [x, y] = TileOf(*person, "Location", below);
                return reached[x + y * mask->columns];
            };
            // For a y of 100 these are rows 2 and 1; one of them has to be reachable.
            EXPECT_TRUE(stands(20) || stands(50)) << person->FindAttribValue("BID").c_str();
        }
    }
    // Without this, a folder with no scenes would pass unchecked.
    EXPECT_GT(maps, 40);
}
