#pragma once

#include <cstdint>
#include <vector>

/** Reduces a picture to at most 256 colours, for a file of a quarter of the size. */
struct FewColours {
    /** The pixels are premultiplied ARGB words. Transparent pixels stay transparent and no others
     *  become so, because the game tests touches by them. */
    explicit FewColours(const std::vector<uint32_t>& picture);

    std::vector<uint32_t> colours; // premultiplied; the first one is transparent
    std::vector<uint8_t> pixels;
    double error; // of a colour channel: root of the mean square, without transparent pixels
};
