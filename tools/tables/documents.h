#pragma once

#include "tools/tables/world.h"

/** Copies the documents below the folder to the same paths in the package, and resolves the record
 *  names in them. A folder with the name of a document contains the parts of that document. */
void WriteDocuments(const World& world, const std::string& folder, const std::string& package);
