#pragma once

#include <cstdint>
#include <string>
#include <vector>

// PNG files that are smaller than those of the usual libraries. The functions throw if a file can't
// be written.

/** Saves a picture of premultiplied ARGB words. Its colours may be wrong by 1 of 255, which can't
 *  be seen and saves a third of the file. Transparency is exact. */
void savePng(const std::string& file, int width, const std::vector<uint32_t>& picture);

/** Saves a picture of indices into at most 256 premultiplied colours. */
void savePng(const std::string& file, int width, const std::vector<uint8_t>& pixels,
             const std::vector<uint32_t>& colours);
