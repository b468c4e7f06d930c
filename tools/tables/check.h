#pragma once

#include <set>
#include <string>
#include <vector>

// Checks of a package's data. Each returned line describes a fault.

/** Finds repeated GUIDs and IDs, GUIDs of missing records, blank lines and rows shorter than their
 *  table's header. With any of these, the game would silently drop a table or a part of a list. */
std::vector<std::string> FaultsOf(const std::string& package);

/** Loads the data that the file lookup finds, and returns the lists and tables that are empty. */
std::vector<std::string> EmptyTables();

/** Finds sky souls without a constellation; each constellation has eight. */
std::vector<std::string> StarsWithoutSky(const std::string& package);

/** Finds missing files whose names are in the data, the configuration or the layouts. */
std::set<std::string> MissingFiles(const std::string& package);
