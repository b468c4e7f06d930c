#pragma once

#include <algorithm>

namespace Hollowmere {

/** How much of a bar shows this life, in per cent. Nobody who lives has an empty bar. */
inline float LifeBar(int life, int maximum, bool lives) {
    constexpr float kSeen = 4; // beside the dark frame of a small bar
    return std::max(100 * float(life) / float(maximum), lives ? kSeen : 0);
}

} // namespace Hollowmere
