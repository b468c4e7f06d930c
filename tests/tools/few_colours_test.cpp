/*
 * Checks how FewColours reduces a picture to a palette, in which each pixel is an index into
 * colours.
 */
#include "tools/painting/few_colours.h"

#include <gtest/gtest.h>

TEST(FewColoursTest, DoesNotChangeAPictureWithFewColours) {
    const std::vector<uint32_t> picture{0, 0xFF102030, 0xFFFFFFFF, 0, 0x80804000, 0xFF102030};
    const FewColours reduced(picture);
    for (size_t i = 0; i < picture.size(); ++i)
        EXPECT_EQ(reduced.colours[reduced.pixels[i]], picture[i]);
    EXPECT_EQ(reduced.error, 0);
    EXPECT_EQ(FewColours({0, 0}).pixels, (std::vector<uint8_t>{0, 0}));
}

TEST(FewColoursTest, KeepsTransparencyExactly) {
    std::vector<uint32_t> picture;
    // Gives 1 + 2 + ... + 256 = 32896 different colours, far more than the palette holds; no
    // channel exceeds its alpha.
    for (uint32_t alpha = 0; alpha < 256; ++alpha)
        for (uint32_t part = 0; part <= alpha; ++part)
            picture.push_back(alpha << 24 | part << 16 | (alpha - part) << 8 | part / 2);
    const FewColours reduced(picture);
    EXPECT_EQ(reduced.colours.size(), 256u);
    EXPECT_LT(reduced.error, 8);
    // Only the first pixel is 0, so no other one may become fully transparent.
    for (size_t i = 0; i < picture.size(); ++i)
        ASSERT_EQ(reduced.colours[reduced.pixels[i]] == 0, picture[i] == 0) << i;
}
