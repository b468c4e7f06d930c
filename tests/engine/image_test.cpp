/*
 * Encodes small pictures in memory, decodes them again and checks pixels, sizes, masks and packed
 * colours. PNG input comes from painted letters and JPEG input from libjpeg, so no picture files
 * are needed. Damaged variants are cut or altered copies of the good bytes.
 */
#include "engine/image.h"
#include "framework/whole_file.h"
#include "tests/engine/painted.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>
#include <jpeglib.h>

using namespace pane;

namespace {

std::string jpeg(int width, int height) {
    jpeg_compress_struct encoder;
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    // Starts as null so that libjpeg allocates the buffer itself. Destroying the encoder does not
    // free it, so it is freed here after the copy.
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &bytes, &size);
    encoder.image_width = JDIMENSION(width);
    encoder.image_height = JDIMENSION(height);
    encoder.input_components = 3;
    encoder.in_color_space = JCS_RGB;
    jpeg_set_defaults(&encoder);
    jpeg_start_compress(&encoder, true);
    std::vector<JSAMPLE> row(size_t(width) * 3, 200);
    JSAMPROW rows[] = {row.data()};
    for (int y = 0; y < height; ++y) jpeg_write_scanlines(&encoder, rows, 1);
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    std::string result(reinterpret_cast<char*>(bytes), size);
    free(bytes);
    return result;
}

// Goes through a file because writePng takes a path.
std::string png(const Image& image) {
    const TemporaryFolder folder;
    EXPECT_TRUE(writePng((folder / "x").c_str(), image));
    return PYX::WholeFile(folder / "x");
}

TEST(Image, DecodesByContent) {
    const Image original = painted({"RG. ", "YB W"});
    Image image;
    ASSERT_TRUE(decodeImage(png(original), image));
    EXPECT_EQ(image.rgba, original.rgba);
    // One bit for each pixel, the lowest first: the upper row "RG. " gives 1, 1, 1, 0 and the
    // lower row "YB W" gives 1, 1, 0, 1. Blanks are the clear pixels.
    EXPECT_EQ(image.mask, std::vector<uint8_t>{0b10110111});

    ASSERT_TRUE(decodeImage(jpeg(30, 20), image));
    EXPECT_EQ(image.width, 30);
    EXPECT_EQ(image.height, 20);
    EXPECT_EQ(image.rgba.size(), 30u * 20 * 4);
    // JPEG loses precision, so the grey of 200 may be slightly off.
    EXPECT_NEAR(image.rgba[0], 200, 2);
    EXPECT_TRUE(image.mask.empty());

    ASSERT_TRUE(measureImage(png(original), image));
    EXPECT_EQ(image.width, 4);
    EXPECT_EQ(image.height, 2);
    EXPECT_TRUE(image.hasAlpha);
    // Measuring must also drop the pixels that the JPEG left in the same image.
    EXPECT_TRUE(image.rgba.empty());
}

TEST(Image, PackedColoursAreRightOnAverage) {
    constexpr int kSide = 10; // no multiple of the pattern
    for (const uint8_t grey : {0, 1, 37, 100, 203, 254, 255}) {
        Image image{kSide, kSide, false, std::vector<uint8_t>(kSide * kSide * 4, grey), {}};
        packOpaque(image);
        ASSERT_EQ(image.packed.size(), size_t(kSide * kSide));
        double red = 0, green = 0, blue = 0;
        for (const uint16_t pixel : image.packed) {
            // Expands 5 or 6 bits to 255 and divides by the 100 pixels in one step. Grey 100 lies
            // between the 5-bit levels 12 and 13, about 98.7 and 106.9, so only a mixture of both
            // comes within 1.
            red += (pixel >> 11) * 2.55 / 31;
            green += (pixel >> 5 & 63) * 2.55 / 63;
            blue += (pixel & 31) * 2.55 / 31;
        }
        for (const double average : {red, green, blue}) EXPECT_NEAR(average, grey, 1);
    }
    // A picture with a clear pixel is not packed.
    Image clear = painted({"R "});
    packOpaque(clear);
    EXPECT_TRUE(clear.packed.empty());
}

TEST(Image, RefusesDamagedFiles) {
    const std::string goodPng = png(painted({"RG", "BW"})), goodJpeg = jpeg(300, 200);
    std::string huge = goodPng;
    // These are the highest bytes of width and height in the PNG header, so both sides exceed two
    // billion.
    huge[16] = huge[20] = 0x7f; // the sides
    for (const std::string& bytes :
         {std::string(), std::string("GIF89a"), goodPng.substr(0, 50), goodJpeg.substr(0, 30),
          goodJpeg.substr(0, goodJpeg.size() / 2), huge}) {
        Image image;
        EXPECT_FALSE(decodeImage(bytes, image)) << bytes.size();
        // A failed decode must not leave half a picture behind, even when the JPEG breaks off in
        // the middle.
        EXPECT_TRUE(image.rgba.empty());
    }
    Image image;
    EXPECT_FALSE(measureImage(huge, image));
}

} // namespace
