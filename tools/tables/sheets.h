#pragma once

#include "tools/tables/places.h"

/** Writes each table as db/csv/<name>.csv. If several files contain the same table, their rows are
 *  joined. Returns the source lines of the rows. */
Places WriteTables(const World& world, const std::vector<std::string>& files,
                   const std::string& package);

/** Writes the files as db/<document>.xml, with an element for each table, whose rows are joined by
 *  commas and whose cells by "&". Adds the places of the rows to `places`. */
void WriteSettings(Places& places, const std::vector<std::string>& files,
                   const std::string& document, const std::string& package);
