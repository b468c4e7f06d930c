#pragma once

#include "engine/geometry.h"
#include "engine/image.h"

#include <string>

/** Creates a picture from text: rows from the top, one letter for each pixel. ' ' is transparent,
 *  '.' is half-transparent white. */
inline pane::Image painted(std::initializer_list<std::string> rows) {
    pane::Image image{int(rows.begin()->size()), int(rows.size()), true, {}, {}};
    for (const std::string& row : rows)
        for (const char letter : row) {
            const auto on = [&](const char* letters) {
                return uint8_t(std::string(letters).find(letter) != std::string::npos ? 255 : 0);
            };
            const uint8_t alpha = letter == ' ' ? 0 : letter == '.' ? 128 : 255;
            image.rgba.insert(image.rgba.end(), {on("RYW."), on("GYW."), on("BW."), alpha});
        }
    return image;
}
