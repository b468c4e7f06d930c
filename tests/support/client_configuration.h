#pragma once

#include <string>

/** The configuration file of a client that uses a test's own servers.
 *
 *  It replaces that of the package. An empty address ends the list of update servers, so a test
 *  never connects to the servers of a game that is played on the same machine. */
inline std::string ClientConfiguration(const std::string& updates, int serverListPort) {
    return "<client><svrlist_net address=\"127.0.0.1\" port=\"" + std::to_string(serverListPort) +
           "\"/><Download Url=\"" + updates + "\"/><Download/></client>";
}
