/*
 * Writes small pictures with savePng, reads them back through the game's own decodeImage and
 * compares each pixel, once for plain colours and once for indices into a palette.
 */
#include "tools/painting/png_file.h"

#include "engine/image.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>
#include <iterator>

namespace {

/** The picture as the game reads it: rows of red, green, blue and alpha. */
pane::Image read(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    pane::Image image;
    EXPECT_TRUE(pane::decodeImage(std::string(std::istreambuf_iterator<char>(in), {}), image));
    return image;
}

} // namespace

TEST(PngFileTest, ChangesColoursByOneAtMost) {
    const TemporaryFolder folder;
    constexpr int width = 61, height = 40;
    std::vector<uint32_t> picture;
    for (int i = 0; i < width * height; ++i) {
        // Shifted right by 8, the noise leaves the top byte empty, so the alpha of 255 stays
        // intact.
        const uint32_t noise = uint32_t(i) * 2654435761u;
        // Smooth parts, noise with the extreme values, and holes
        picture.push_back(
            i % 7 == 0 ? 0 : 0xFF000000 | (i < 1000 ? uint32_t(i / 4) * 0x10101 : noise >> 8));
    }
    savePng(folder / "picture.png", width, picture);
    const pane::Image image = read(folder / "picture.png");
    ASSERT_EQ(image.width, width);
    ASSERT_EQ(image.height, height);
    for (size_t i = 0; i < picture.size(); ++i) {
        // Alpha must match exactly; only the colours may be off by one.
        ASSERT_EQ(image.rgba[4 * i + 3], picture[i] >> 24) << i;
        for (size_t part = 0; part < 3; ++part)
            ASSERT_NEAR(image.rgba[4 * i + part], picture[i] >> (16 - 8 * part) & 255, 1) << i;
    }
}

TEST(PngFileTest, KeepsThePalette) {
    const TemporaryFolder folder;
    // Palette colours are premultiplied: 0x80400080 has red 64 at alpha 128, which is read as 64 *
    // 255 / 128, rounded to 128.
    savePng(folder / "picture.png", 2, {1, 0, 2, 1}, {0, 0xFF102030, 0x80400080});
    EXPECT_EQ(
        read(folder / "picture.png").rgba,
        (std::vector<uint8_t>{16, 32, 48, 255, 0, 0, 0, 0, 128, 0, 255, 128, 16, 32, 48, 255}));
}
