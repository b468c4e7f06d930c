/*
 * Compares the sizes of the package's pictures with the table in pictures.md, and checks that the
 * font is there. The sizes are read directly from the file headers, without decoding a picture.
 * The paths are relative to the folder with the table.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <utility>

namespace fs = std::filesystem;

// The bytes 01 2C give 1 * 256 + 44 = 300.
static int bigEndian(std::istream& file, int bytes) {
    int number = 0;
    while (bytes-- > 0) number = number * 256 + file.get();
    return number;
}

/** Width and height of a PNG or JPEG file. */
static std::pair<int, int> sizeOf(const fs::path& png) {
    std::ifstream file(png, std::ios::binary);
    if (file) {
        file.seekg(16);
        // The width comes first in a PNG file, so it is read before the height.
        const int width = bigEndian(file, 4);
        return {width, bigEndian(file, 4)};
    }
    file.open(fs::path(png).replace_extension(".jpg"), std::ios::binary);
    file.seekg(2);
    while (file && (bigEndian(file, 2) & 0xFFFC) != 0xFFC0) { // the segment with the size
        // The length includes its own two bytes, which are already read.
        const int length = bigEndian(file, 2);
        file.seekg(length - 2, std::ios::cur);
    }
    bigEndian(file, 3); // the segment's length, and the bits of a sample
    // A JPEG file has the height first, unlike PNG.
    const int height = bigEndian(file, 2);
    return {bigEndian(file, 2), height};
}

TEST(Pictures, MatchTheirTable) {
    std::ifstream text("pictures.md");
    const std::regex entry(
        R"(\| (\S+?)(?:(\d+)\.\.(\d+))? \| (\d+)x(\d+) \| (?:(\d+),(\d+),(\d+),(\d+))? \|.*)");
    int pictures = 0;
    std::smatch found;
    for (std::string line; std::getline(text, line);) {
        if (!std::regex_match(line, found, entry)) continue;
        SCOPED_TRACE(line);
        // A missing group counts as 0, so a row without a range runs the loop below once.
        const auto number = [&](size_t group) {
            return found[group].matched ? std::stoi(found[group]) : 0;
        };
        for (int member = number(2); member <= number(3); ++member, ++pictures) {
            // Pads to the width of the first number: 08..10 gives 08, 09 and 10.
            std::string digits = found[2].matched ? std::to_string(member) : "";
            while (digits.size() < found[2].str().size()) digits.insert(0, "0");
            const std::string name = found[1].str() + digits;
            const fs::path place = ("/ui/image/" / fs::path(name + ".png")).relative_path();
            EXPECT_EQ(sizeOf("package/assets" / place), std::pair(number(4), number(5))) << name;
        }
        // Opposite margins must leave at least one pixel between them.
        EXPECT_LT(number(6) + number(8), number(4));
        EXPECT_LT(number(7) + number(9), number(5));
    }
    // Rows that don't match are skipped silently; this minimum notices when the table's format has
    // changed.
    EXPECT_GT(pictures, 200);
}

TEST(Pictures, HaveTheFontInThePackage) {
    EXPECT_GT(fs::file_size("package/assets/font/default.ttf"), 1000000u);
    EXPECT_TRUE(fs::exists("package/assets/font/licence.txt"));
}
