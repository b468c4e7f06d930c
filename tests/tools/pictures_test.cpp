#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

namespace fs = std::filesystem;

/** Width or height of a PNG file: a big-endian number at a fixed place. */
static int pngNumber(std::istream& file, int place) {
    file.seekg(place);
    int number = 0;
    for (int digit = 0; digit < 4; ++digit) number = number * 256 + file.get();
    return number;
}

TEST(Pictures, AreInThePackageAsTheTableSays) {
    std::ifstream text("pictures.md");
    const std::regex entry(
        R"(\| (\S+?)(?:(\d+)\.\.(\d+))? \| (\d+)x(\d+) \| (?:(\d+),(\d+),(\d+),(\d+))? \|.*)");
    int pictures = 0;
    std::smatch found;
    for (std::string line; std::getline(text, line);) {
        if (!std::regex_match(line, found, entry)) continue;
        SCOPED_TRACE(line);
        const auto number = [&](size_t group) {
            return found[group].matched ? std::stoi(found[group]) : 0;
        };
        for (int member = number(2); member <= number(3); ++member, ++pictures) {
            std::string digits = found[2].matched ? std::to_string(member) : "";
            while (digits.size() < found[2].str().size()) digits.insert(0, "0");
            const std::string name = found[1].str() + digits;
            const fs::path place = ("/ui/image/" / fs::path(name + ".png")).relative_path();
            std::ifstream file("package/assets" / place, std::ios::binary);
            ASSERT_TRUE(file) << name;
            EXPECT_EQ(pngNumber(file, 16), number(4));
            EXPECT_EQ(pngNumber(file, 20), number(5));
        }
        EXPECT_LT(number(6) + number(8), number(4));
        EXPECT_LT(number(7) + number(9), number(5));
    }
    EXPECT_GT(pictures, 200);
}

TEST(Pictures, ComeWithTheirFont) {
    EXPECT_GT(fs::file_size("package/assets/font/default.ttf"), 1000000u);
    EXPECT_TRUE(fs::exists("package/assets/font/licence.txt"));
}
