#pragma once

namespace Hollowmere {

/** Where the hero waits beside an ordinary figure, in points from its feet: both names can be read.
 *  The makers of maps leave ground there. */
constexpr float kWaitsAside = 118, kWaitsBelow = 8;

} // namespace Hollowmere
