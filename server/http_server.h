#pragma once

#include "server/loopback.h"
#include "server/script.h"

namespace peers {

/** Answers GET requests with the files of a folder, completely or from a byte on. */
void ServeHttp(loopback::Connection& connection, Script& script, const std::string& folder);

} // namespace peers
