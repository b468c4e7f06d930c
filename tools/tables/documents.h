#pragma once

#include "tools/tables/world.h"

/** Writes the documents below the folder to the same places in the package, with all names in them
 *  replaced. A folder that is called like a document holds its parts. */
void WriteDocuments(const World& world, const std::string& folder, const std::string& package);
