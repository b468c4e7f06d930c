#pragma once

namespace Hollowmere {

constexpr int kTreasureRenewalPrice = 50; // ingots for new goods before their time

} // namespace Hollowmere
