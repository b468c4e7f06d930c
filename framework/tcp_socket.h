#pragma once

#include <cstdint>
#include <functional>
#include <netinet/in.h>

namespace PYX {

/** The first address of a host name or of an address in numbers. Blocks; nothing can end it. */
bool LookUpHost(const char* host, uint16_t port, sockaddr_in& address);

/** A connected, non-blocking socket, or -1. `wait` returns when the given socket can be written, or
 *  false to give up. The connection ends when the other side hasn't confirmed sent bytes for 20
 *  seconds: else a dead network would be noticed after a quarter of an hour. */
int ConnectSocket(const sockaddr_in& address, const std::function<bool(int)>& wait);

} // namespace PYX
