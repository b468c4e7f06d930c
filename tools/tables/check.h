#pragma once

#include <map>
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

/** Finds characters who don't stand where their records say. Uses the loaded data. */
std::vector<std::string> PeopleElsewhere(const std::string& package);

/** Finds missing files whose names are in the data, the configuration or the layouts. Each has the
 *  first place that names it: a file, and the name of the record if there is one. */
std::map<std::string, std::string> MissingFiles(const std::string& package);
