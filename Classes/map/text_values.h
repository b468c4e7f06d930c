#pragma once

#include "engine/geometry.h"

#include <cstdio>

namespace Hollowmere {

/** Two numbers with a comma, semicolon or blanks between them, as map and animation files write
 *  points and sizes. What is missing reads as 0. */
inline pane::Vec2 readPoint(const char* text) {
    pane::Vec2 point;
    sscanf(text, "%f%*[,; \t]%f", &point.x, &point.y);
    return point;
}

} // namespace Hollowmere
