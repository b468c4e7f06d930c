#pragma once

#include <cstddef>
#include <functional>
#include <vector>

namespace peers {

/** Pairs entrants, who are given by their ranks from 0 on: each one meets the nearest one whom he
 *  has not met before. Returns the ranks in pairs; with an odd number, the last rank stays alone.
 *  If there is no such solution, some meet an old opponent. */
std::vector<size_t> pairWithNearest(size_t count,
                                    const std::function<bool(size_t, size_t)>& haveMet);

} // namespace peers
