#pragma once

#include <cmath>
#include <cstdio>
#include <utility>

namespace Hollowmere {

/** Parses two numbers separated by a comma, semicolon or blanks, as files write points and sizes.
 *  Missing or infinite numbers become 0. */
inline std::pair<float, float> readNumberPair(const char* text) {
    float x = 0, y = 0;
    sscanf(text, "%f%*[,; \t]%f", &x, &y);
    return {std::isfinite(x) ? x : 0, std::isfinite(y) ? y : 0};
}

} // namespace Hollowmere
