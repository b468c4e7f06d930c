#pragma once

namespace Hollowmere {

/** The level of the hero at which the dialog of gems opens. */
constexpr int kFirstGemLevel = 31;

} // namespace Hollowmere
