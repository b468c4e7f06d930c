#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Parsers for the two source formats, records and rows. tools/tables/notation.md describes them.

struct Place {
    std::string file;
    int line = 0;
};

/** An error in a source file, with its file name and line. */
struct SourceError : std::runtime_error {
    SourceError(const Place& place, const std::string& what)
        : runtime_error(place.file + ":" + std::to_string(place.line) + ": " + what) {}
};

using Fields = std::vector<std::pair<std::string, std::string>>;

/** One line of a world file, with the lines indented below it. */
struct Entry {
    Place place;
    std::string kind;
    std::string name;
    Fields fields;
    std::vector<Entry> parts;
};

/** One named table of a sheet. */
struct Sheet {
    Place place;
    std::string name;
    std::vector<std::vector<std::string>> rows;
    std::vector<Place> places; // of the rows
};

std::vector<Entry> ReadEntries(const std::string& file);
/** Expands repeated rows. */
std::vector<Sheet> ReadSheets(const std::string& file);

/** Replaces each progression, "start..+difference" or "start..*factor", by its value at that
 *  step. */
std::string Unroll(std::string_view text, int step);

std::vector<std::string> Split(std::string_view text, char separator);
