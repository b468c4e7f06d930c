#pragma once

#include "tools/tables/world.h"

/** Writes each table of the file as db/csv/<name>.csv. */
void WriteTables(const World& world, const std::string& file, const std::string& package);

/** Writes the file as one document with an element for each table, whose rows are joined by commas
 *  and whose cells by "&". */
void WriteSettings(const World& world, const std::string& file, const std::string& package);
