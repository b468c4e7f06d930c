#pragma once

#include "Classes/att/point_text.h"
#include "engine/geometry.h"

namespace Hollowmere {

/** Parses a point or size as map and animation files write it. */
inline pane::Vec2 readPoint(const char* text) {
    const auto [x, y] = readNumberPair(text);
    return {x, y};
}

} // namespace Hollowmere
