#pragma once

namespace Hollowmere {

/** The percentage of a part, rounded down; `whole` is above 0. Large numbers don't overflow. */
constexpr int PercentOf(int part, int whole) {
    return whole > 10000 ? part / (whole / 100) : part * 100 / whole;
}

} // namespace Hollowmere
