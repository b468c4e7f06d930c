#pragma once

#include <string>

/** The configuration file of a client that plays against a test's own servers.
 *
 * It lies over that of the package, whose update servers would follow: an address without a text
 * ends the list. So a test never asks the servers of a game that somebody plays on this machine. */
inline std::string ClientConfiguration(const std::string& updates, int serverListPort) {
    return "<client><svrlist_net address=\"127.0.0.1\" port=\"" + std::to_string(serverListPort) +
           "\"/><Download Url=\"" + updates + "\"/><Download/></client>";
}
