#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace pane {

/** Pixels of a decoded picture, rows from the top, colours not multiplied by alpha. */
struct Image {
    int width = 0, height = 0;
    bool hasAlpha = false;
    std::vector<uint8_t> rgba;
    /** The result of `opacityMask`, computed by the decoder. */
    std::vector<uint8_t> mask;
    /** The result of `packOpaque`: red in the upper 5 bits, green in 6, blue in 5. */
    std::vector<uint16_t> packed = {};
};

/** One bit for each pixel that is not fully transparent, row after row, lowest bit first. Empty for
 *  pictures without alpha. */
std::vector<uint8_t> opacityMask(const Image& image);

/** Replaces the pixels of an opaque picture by half as many bytes. Neighbouring pixels are rounded
 * up and down in turn, so that no steps are seen in soft colours. */
void packOpaque(Image& image);

/** Decodes a picture for the graphics memory, where opaque ones are packed. */
bool decodePacked(std::string_view bytes, Image& image);

/** Decodes PNG and JPEG, detected from the content. Returns false for other formats, damaged data
 *  and sizes out of range. */
bool decodeImage(std::string_view bytes, Image& image);
/** Reads only the size and whether there is an alpha channel; much faster than decoding. */
bool measureImage(std::string_view bytes, Image& image);
bool writePng(const char* path, const Image& image);

} // namespace pane
