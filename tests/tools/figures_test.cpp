/*
 * Checks the animations of the package against the sheets that they show. Both tests pass their
 * files to checkAnimation; the one for figures also compares the names of the actions with the
 * known kinds. The paths are relative, so the tests must run in the folder that contains
 * "package".
 */
#include "framework/xml_document.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>

namespace fs = std::filesystem;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

static const fs::path assets = "package/assets";

// Reads two numbers from a text such as "0.25;0.5". A malformed text fails the test but does not
// stop it.
static std::pair<double, double> pairOf(const XmlNode& node, const char* name) {
    std::pair<double, double> pair;
    EXPECT_EQ(sscanf(node.FindAttribValue(name), "%lf;%lf", &pair.first, &pair.second), 2) << name;
    return pair;
}

/** Every frame of an animation must lie inside its sheet; otherwise it shows wrong pixels. */
static void checkAnimation(const fs::path& file) {
    SCOPED_TRACE(file);
    XmlParse animation;
    // A failed ASSERT leaves just this function, so the caller goes on to the next file.
    ASSERT_TRUE(animation.ParseFromFile(file.c_str()));
    const fs::path picture = file.parent_path() / animation.FindAttribValue("File").c_str();
    std::ifstream sheet(picture, std::ios::binary);
    ASSERT_TRUE(sheet) << picture;
    // A PNG file has its width and height at bytes 16 to 23, with the highest byte first: 00 00 08
    // 00 is 2048, the largest side allowed here.
    sheet.seekg(16);
    unsigned char size[8] = {};
    sheet.read(reinterpret_cast<char*>(size), sizeof size);
    EXPECT_LE(size[2] * 256 + size[3], 2048);
    EXPECT_LE(size[6] * 256 + size[7], 2048);

    const XmlNode* frames = animation.FindFirstNode("RelativeParams");
    ASSERT_TRUE(frames);
    EXPECT_GT(atoi(frames->FindAttribValue("Duration")), 0);
    EXPECT_FALSE(frames->get_Children().empty());
    for (const auto& frame : frames->get_Children()) {
        // Position and size are fractions of the sheet, so their sum may reach 1. The small margin
        // allows for rounded decimals, such as 0.666667 + 0.333334.
        const auto [x, y] = pairOf(*frame, "Locate");
        const auto [width, height] = pairOf(*frame, "Size");
        EXPECT_GT(width * height, 0);
        EXPECT_LE(x + width, 1.00001);
        EXPECT_LE(y + height, 1.00001);
    }
}

TEST(Figures, HaveAllActionsOfTheirKind) {
    const std::set<std::string> fights = {"待机", "跑", "战斗待机", "挨打", "死亡", "普攻", "技能"};
    const std::set<std::string> stands = {"待机"}, walks = {"待机", "跑"}, kneels = {"战斗待机"},
                                opens = {"待机", "不可领", "未领取", "已领取"};
    std::set<std::string> wins = fights; // only the player's side wins, and stands in dialogs
    wins.insert({"欢呼", "近看"});
    int fighters = 0, winners = 0;
    for (const auto& file : fs::directory_iterator(assets / "act")) {
        if (file.path().extension() != ".act") continue;
        SCOPED_TRACE(file.path());
        XmlParse act;
        ASSERT_TRUE(act.ParseFromFile(file.path().c_str()));
        std::set<std::string> actions;
        for (const auto& action : act.get_Children()) {
            actions.insert(action->FindAttribValue("Name").c_str());
            // This path starts at the assets folder, while the sheet's path starts at the folder
            // of the animation.
            checkAnimation(assets / action->FindAttribValue("File").c_str());
        }
        // The sets must be equal, so a figure with one action too many or too few belongs to no
        // kind and fails below.
        fighters += actions == fights;
        winners += actions == wins;
        EXPECT_TRUE(actions == fights || actions == wins || actions == walks || actions == opens ||
                    actions == stands || actions == kneels);
    }
    EXPECT_GE(fighters, 46) << "each ghost of the valleys has a figure of its own";
    EXPECT_GE(winners, 21) << "heroes and companions";
}

TEST(Effects, ShowPicturesOfTheirSheets) {
    int effects = 0;
    for (const auto& file : fs::recursive_directory_iterator(assets / "effect"))
        if (file.path().extension() == ".tpxml") {
            ++effects;
            checkAnimation(file.path());
        }
    // Without a minimum, the test would also pass with an empty folder.
    EXPECT_GE(effects, 40);
}
