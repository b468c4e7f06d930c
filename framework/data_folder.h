#pragma once

#include <string>

namespace Hollowmere {

/** Makes the file lookup read below this folder. For programs without the engine. */
void ReadDataFrom(const std::string& folder);

} // namespace Hollowmere
