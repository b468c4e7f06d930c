#pragma once

#include <cstdint>
#include <functional>
#include <netinet/in.h>

namespace PYX {

/** Resolves a host name or numeric address to its first address. Blocks; can't be interrupted. */
bool LookUpHost(const char* host, uint16_t port, sockaddr_in& address);

/** Returns a connected, non-blocking socket, or -1. `wait` returns true when the given socket can
 *  be written, or false to give up. The connection ends when the other side hasn't confirmed sent
 *  bytes for 20 seconds; the default would notice a dead network after a quarter of an hour. */
int ConnectSocket(const sockaddr_in& address, const std::function<bool(int)>& wait);

} // namespace PYX
