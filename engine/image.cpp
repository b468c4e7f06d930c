/*
 * Turns PNG or JPEG bytes into RGBA rows, a transparency mask and, for opaque pictures, 16-bit
 * pixels. The first bytes choose the reader; both readers check the size before they make room for
 * pixels, and stop there when only the size is wanted. Full decoding then computes the mask from
 * the alpha bytes. Packing comes last, because it empties the RGBA data. A failed read leaves an
 * empty picture.
 */
#include "engine/image.h"

#include <jpeglib.h>
// jerror.h needs jpeglib.h before it.
#include <jerror.h>
#include <png.h>

#include <algorithm>
#include <array>
#include <csetjmp>
#include <cstdio>
#include <cstring>

namespace pane {
namespace {

constexpr unsigned kLongestSide = 8192;

enum class Wanted { Size, Pixels };

bool measure(unsigned width, unsigned height, bool hasAlpha, Image& image) {
    // Also bounds the pixel buffer: 8192 x 8192 x 4 is 268,435,456 bytes, which fits a 32-bit
    // size.
    if (width == 0 || height == 0 || width > kLongestSide || height > kLongestSide) return false;
    image.width = int(width);
    image.height = int(height);
    image.hasAlpha = hasAlpha;
    return true;
}

void makeRoom(Image& image) {
    image.rgba.resize(size_t(image.width) * size_t(image.height) * 4);
}

/** Reads pictures with a palette, which most pictures have; faster here than in the library. */
bool readColours(png_image& png, Image& image) {
    std::vector<uint8_t> pixels(size_t(png.width) * png.height);
    // Has an entry for every value of a byte, so no pixel can index past the end, however short
    // the picture's own palette is.
    std::array<uint32_t, 256> colours{};
    png.format = PNG_FORMAT_RGBA_COLORMAP;
    if (!png_image_finish_read(&png, nullptr, pixels.data(), 0, colours.data())) return false;
    uint8_t* out = image.rgba.data();
    for (const uint8_t pixel : pixels) {
        std::memcpy(out, &colours[pixel], sizeof colours[pixel]);
        out += sizeof colours[pixel];
    }
    return true;
}

bool readPng(std::string_view bytes, Image& image, Wanted wanted) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return false;
    // Must be taken now, because `format` is overwritten with the wanted output layout before the
    // pixels are read.
    const bool hasAlpha = png.format & PNG_FORMAT_FLAG_ALPHA;
    bool read = measure(png.width, png.height, hasAlpha, image);
    if (read && wanted == Wanted::Pixels) {
        makeRoom(image);
        if (png.format & PNG_FORMAT_FLAG_COLORMAP) {
            read = readColours(png, image);
        } else {
            png.format = PNG_FORMAT_RGBA;
            read = png_image_finish_read(&png, nullptr, image.rgba.data(), 0, nullptr);
        }
    }
    png_image_free(&png);
    return read;
}

struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf leave;
};

// The library requires that its error handler does not return; the jump leads back into
// `readJpeg`, which cleans up.
[[noreturn]] void leaveDecoder(j_common_ptr decoder) {
    std::longjmp(static_cast<JpegErrors*>(decoder->err)->leave, 1);
}

/** The library treats a truncated picture as a warning and would fill up the rest. */
void judgeMessage(j_common_ptr decoder, int level) {
    // Negative levels are warnings. Those other than the early end of data are ignored, and
    // decoding goes on.
    if (level < 0 && decoder->err->msg_code == JWRN_JPEG_EOF) leaveDecoder(decoder);
}

bool readJpeg(std::string_view bytes, Image& image, Wanted wanted) {
    jpeg_decompress_struct decoder;
    JpegErrors errors;
    decoder.err = jpeg_std_error(&errors);
    errors.error_exit = leaveDecoder;
    errors.emit_message = judgeMessage;
    jpeg_create_decompress(&decoder);
    // Returns 0 at first; a later error jumps back here with 1. The pixel buffer belongs to the
    // caller's image, so the jump passes over no destructor.
    if (setjmp(errors.leave)) {
        jpeg_destroy_decompress(&decoder);
        return false;
    }
    jpeg_mem_src(&decoder, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&decoder, true);
    // Set after the header, whose reading chooses a default, and before decompression starts. The
    // library fills the alpha bytes with 255.
    decoder.out_color_space = JCS_EXT_RGBA;
    const bool fits = measure(decoder.image_width, decoder.image_height, false, image);
    if (fits && wanted == Wanted::Pixels) {
        makeRoom(image);
        jpeg_start_decompress(&decoder);
        while (decoder.output_scanline < decoder.output_height) {
            JSAMPROW row = &image.rgba[size_t(decoder.output_scanline) * image.width * 4];
            jpeg_read_scanlines(&decoder, &row, 1);
        }
    }
    jpeg_destroy_decompress(&decoder);
    return fits;
}

bool readImage(std::string_view bytes, Image& image, Wanted wanted) {
    constexpr std::string_view png = "\x89PNG", jpeg = "\xFF\xD8\xFF";
    image = {};
    const bool read = bytes.starts_with(png)    ? readPng(bytes, image, wanted)
                      : bytes.starts_with(jpeg) ? readJpeg(bytes, image, wanted)
                                                : false;
    // An error can come after the size was set and some rows were written, so the remains are
    // removed.
    if (!read) image = {};
    return read;
}

} // namespace

std::vector<uint8_t> opacityMask(const Image& image) {
    std::vector<uint8_t> mask;
    if (!image.hasAlpha) return mask;
    const size_t pixels = size_t(image.width) * image.height;
    mask.resize((pixels + 7) / 8);
    const uint8_t* alpha = image.rgba.data() + 3;
    // Rows follow each other without padding: 10 pixels give (10 + 7) / 8 = 2 bytes, and the
    // second uses only its bits 0 and 1.
    for (size_t first = 0; first < pixels; first += 8) {
        unsigned bits = 0;
        for (size_t i = 0; i < std::min<size_t>(8, pixels - first); ++i, alpha += 4)
            bits |= unsigned(*alpha != 0) << i;
        mask[first / 8] = uint8_t(bits);
    }
    return mask;
}

void packOpaque(Image& image) {
    // Pictures with alpha keep their RGBA bytes. A second call also ends here, since the first one
    // emptied them.
    if (image.hasAlpha || image.rgba.empty()) return;
    // What is added to red and blue before their three lowest bits are cut off; green loses two.
    static constexpr uint32_t kAdded[4][4] = {
        {0, 4, 1, 5}, {6, 2, 7, 3}, {1, 5, 0, 4}, {7, 3, 6, 2}};
    const size_t width = size_t(image.width), height = size_t(image.height);
    image.packed.resize(width * height);
    std::vector<uint32_t> row(width);
    for (size_t y = 0; y < height; ++y) {
        std::memcpy(row.data(), &image.rgba[y * width * 4], width * 4);
        uint16_t* out = &image.packed[y * width];
        // Red 100 first becomes 100 - 3 = 97. Adding 0 to 6 keeps it in the step of 96 and adding
        // 7 reaches 104, so one pixel in eight comes out brighter. White becomes 248 and at most
        // 255 again, so nothing carries into the neighbouring colour. Red is taken from the lowest
        // byte of the pixel, which holds on little-endian processors.
        const auto pack = [&](size_t x, uint32_t added) {
            // First makes room for what is added, so that white stays white.
            const uint32_t pixel = row[x] - (row[x] >> 5 & 0x070007) - (row[x] >> 6 & 0x0300) +
                                   (added << 16 | (7 - added) >> 1 << 8 | added);
            out[x] = uint16_t((pixel & 0xf8) << 8 | (pixel >> 5 & 0x07e0) | (pixel >> 19 & 0x1f));
        };
        const uint32_t* added = kAdded[y % 4];
        size_t x = 0; // whole patterns first, which a processor packs at once
        for (; x + 4 <= width; x += 4)
            for (size_t i = 0; i < 4; ++i) pack(x + i, added[i]);
        // The last width % 4 pixels; x continues from a multiple of 4, so the pattern is not
        // broken.
        for (; x < width; ++x) pack(x, added[x % 4]);
    }
    image.rgba = {};
}

bool decodeImage(std::string_view bytes, Image& image) {
    if (!readImage(bytes, image, Wanted::Pixels)) return false;
    image.mask = opacityMask(image);
    return true;
}

bool decodePacked(std::string_view bytes, Image& image) {
    if (!decodeImage(bytes, image)) return false;
    packOpaque(image);
    return true;
}

bool measureImage(std::string_view bytes, Image& image) {
    return readImage(bytes, image, Wanted::Size);
}

// Takes the pixels from `rgba`, so the picture must not have been packed before.
bool writePng(const char* path, const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = unsigned(image.width);
    png.height = unsigned(image.height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    return png_image_write_to_file(&png, path, 0, image.rgba.data(), 0, nullptr);
}

} // namespace pane
