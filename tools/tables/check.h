#pragma once

#include <set>
#include <string>
#include <vector>

// Checks of a package's data. Each returned line describes a fault.

/** Repeated GUIDs and IDs, GUIDs that name no record, blank lines and rows shorter than their
 *  table's header. Any of these makes the game lose a whole table or a part of a list without a
 *  word. */
std::vector<std::string> FaultsOf(const std::string& package);

/** Lists, tables and value lists in which the game finds nothing, of the data that it reads now.
 *  Leaves the store loaded. */
std::vector<std::string> EmptyTables();

/** Sky souls for which no constellation is drawn: eight stand on each. */
std::vector<std::string> StarsWithoutSky(const std::string& package);

/** Pictures, figures, scenes and so on that data, configuration and layouts name. */
std::set<std::string> MissingFiles(const std::string& package);
