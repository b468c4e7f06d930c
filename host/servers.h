#pragma once

#include <string>

namespace host {

/** From now on, the user's game asks these servers for the list of game servers (ADDRESS:PORT) and
 *  for updates (a URL). An empty text changes nothing; false for an invalid one. */
bool useServers(const std::string& list, const std::string& updates);

} // namespace host
