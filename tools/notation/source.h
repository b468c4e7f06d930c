#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The two forms of the sources. tools/tables/notation.md shows them.

struct Place {
    std::string file;
    int line = 0;
};

/** An error in a source file, with its place. */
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

/** Puts the numbers of one step in place of all curves: "start..+difference" or "start..*factor".
 */
std::string Unroll(std::string_view text, int step);

std::vector<std::string> Split(std::string_view text, char separator);
