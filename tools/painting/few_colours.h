#pragma once

#include <cstdint>
#include <string>
#include <vector>

/** A picture in no more than 256 colours, which takes a quarter of the room. */
struct FewColours {
    /** The pixels are premultiplied ARGB words. What is clear stays clear, and nothing else
     *  becomes so: touches go by it. */
    explicit FewColours(const std::vector<uint32_t>& picture);
    void save(const std::string& file, int width) const;

    std::vector<uint32_t> colours; // premultiplied, too; the first one is clear
    std::vector<uint8_t> pixels;
    double error; // of a channel, as the root of the mean square; clear pixels don't count
};
