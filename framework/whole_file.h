#pragma once

#include <string>

namespace PYX {

/** The bytes of a file; empty when it can't be read. */
std::string WholeFile(const std::string& path);

} // namespace PYX
