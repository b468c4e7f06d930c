#pragma once

#include <string>
#include <vector>

/** What is wrong with the data files below a folder "db", one line each: repeated GUIDs and IDs,
 *  GUIDs that name no record, blank lines and rows shorter than their table's header. Any of these
 *  makes the game lose a whole table or a part of a list without a word. */
std::vector<std::string> FaultsOf(const std::string& dbFolder);
