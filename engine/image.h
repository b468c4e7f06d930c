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
    /** See `opacityMask`; decoding makes it. */
    std::vector<uint8_t> mask;
};

/** One bit for each pixel that is not fully transparent, row after row, lowest bit first. Empty for
 *  pictures without alpha. */
std::vector<uint8_t> opacityMask(const Image& image);

/** Decodes PNG and JPEG by content. False for anything else, for damage and for absurd sizes. */
bool decodeImage(std::string_view bytes, Image& image);
/** Only the size and whether there is transparency, which takes no time. */
bool measureImage(std::string_view bytes, Image& image);
bool writePng(const char* path, const Image& image);

} // namespace pane
