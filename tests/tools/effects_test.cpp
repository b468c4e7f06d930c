/*
 * Checks that keepLightInside clears translucent pixels on the outer edges, but keeps the opaque
 * ones and the centre.
 */
#include "tools/painting/effects.h"

#include <gtest/gtest.h>

TEST(EffectsTest, LightEndsBeforeTheEdgesAndWhatIsSolidStays) {
    constexpr int size = 60, middle = size / 2;
    Canvas canvas(size, size);
    // The left 20 columns are opaque; the rest has an alpha of 0x40.
    canvas.eachPixel([](int x, int, uint32_t& pixel) { pixel = x < 20 ? 0xFF804020 : 0x40402010; });
    keepLightInside(canvas, 12);
    canvas.eachPixel([&](int x, int y, uint32_t pixel) {
        if (x < 20)
            EXPECT_EQ(pixel, 0xFF804020);
        else if (x == size - 1 || y == 0 || y == size - 1)
            EXPECT_EQ(pixel, 0u);
        else if (x == middle && y == middle)
            EXPECT_EQ(pixel, 0x40402010);
    });
}
