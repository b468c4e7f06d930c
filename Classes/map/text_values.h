#pragma once

#include "engine/geometry.h"

#include <cmath>
#include <cstdio>

namespace Hollowmere {

/** Two numbers with a comma, semicolon or blanks between them, as map and animation files write
 *  points and sizes. What is missing or no finite number reads as 0. */
inline pane::Vec2 readPoint(const char* text) {
    pane::Vec2 point;
    sscanf(text, "%f%*[,; \t]%f", &point.x, &point.y);
    return {std::isfinite(point.x) ? point.x : 0, std::isfinite(point.y) ? point.y : 0};
}

} // namespace Hollowmere
