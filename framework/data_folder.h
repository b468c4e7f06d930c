#pragma once

#include <string>

namespace Hollowmere {

/** From now on data files are found below this folder. For programs without the engine. */
void ReadDataFrom(const std::string& folder);

} // namespace Hollowmere
