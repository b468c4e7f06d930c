/*
 * Turns entries read from text files into numbers, points and colours, and gathers them into
 * lights and maps. The typed readers look a field up with find, fall back when it is absent, and
 * throw a SourceError with the entry's place when its text does not parse. readDescriptions
 * collects the entries of all files first, because expanding one map depends on which others are
 * described.
 */
#include "tools/scenery/description.h"

#include "tools/scenery/twins.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <set>

// The pointer leads into the entry, so it is valid only while that entry lives and its fields stay
// unchanged. If a field occurs twice, the first one counts.
const std::string* find(const Entry& entry, std::string_view field) {
    const auto found = std::find_if(entry.fields.begin(), entry.fields.end(),
                                    [&](const auto& each) { return each.first == field; });
    return found == entry.fields.end() ? nullptr : &found->second;
}

std::string text(const Entry& entry, std::string_view field, std::string_view otherwise) {
    const std::string* found = find(entry, field);
    return found ? *found : std::string(otherwise);
}

static double toNumber(const Entry& entry, const std::string& digits) {
    char* end = nullptr;
    const double value = std::strtod(digits.c_str(), &end);
    // strtod stops at the first character it cannot read, so 12px leaves end at the p and is
    // refused. Empty text leaves end at the terminator and needs its own test.
    if (digits.empty() || *end) throw SourceError(entry.place, digits + " is not a number");
    return value;
}

double number(const Entry& entry, std::string_view field, double otherwise) {
    const std::string* found = find(entry, field);
    return found ? toNumber(entry, *found) : otherwise;
}

std::vector<double> numbers(const Entry& entry, std::string_view field) {
    std::vector<double> values;
    if (const std::string* found = find(entry, field))
        for (const std::string& piece : Split(*found, ','))
            values.push_back(toNumber(entry, piece));
    return values;
}

Spot spot(const Entry& entry, std::string_view field, Spot otherwise) {
    const std::vector<double> values = numbers(entry, field);
    if (values.empty()) return otherwise;
    if (values.size() != 2) throw SourceError(entry.place, std::string(field) + " is not a point");
    return {values[0], values[1]};
}

Colour colour(const Entry& entry, std::string_view field, const Colour& otherwise) {
    const std::string* found = find(entry, field);
    if (!found) return otherwise;
    char* end = nullptr;
    const unsigned long value = std::strtoul(found->c_str(), &end, 16);
    // The length test refuses fff, and *end refuses 12345g. ff8000 passes and becomes 0xff8000.
    if (found->size() != 6 || *end) throw SourceError(entry.place, *found + " is not a colour");
    return static_cast<unsigned>(value);
}

// The comma is required so that a bare number stays in the title: in "Mill 7 3,-4.5" the 7 is a
// word and 3,-4.5 a point.
static bool isSpot(std::string_view word) {
    return word.find(',') != word.npos && word.find_first_not_of("-0123456789.,") == word.npos;
}

std::vector<Spot> spots(const Entry& entry) {
    std::vector<Spot> points;
    for (const std::string& word : Split(entry.name, ' ')) {
        if (!isSpot(word)) continue;
        const std::vector<std::string> parts = Split(word, ',');
        points.push_back({toNumber(entry, parts[0]), toNumber(entry, parts[1])});
    }
    return points;
}

std::string title(const Entry& entry) {
    std::string words;
    for (const std::string& word : Split(entry.name, ' '))
        if (!word.empty() && !isSpot(word)) words += (words.empty() ? "" : " ") + word;
    return words;
}

Light Light::inShade() const {
    Light shade = *this;
    shade.surface = surface.mix(palette::night, 0.76);
    return shade;
}

// The reference leads into lights, so it fails once that vector grows or the Descriptions are
// gone. The error carries the user's place, where the unknown name stands.
const Light& Descriptions::light(const Entry& user) const {
    const std::string name = text(user, "light");
    const auto found = std::find_if(lights.begin(), lights.end(),
                                    [&](const Light& each) { return each.name == name; });
    if (found == lights.end()) throw SourceError(user.place, "no light is called " + name);
    return *found;
}

std::vector<std::string> textsIn(const std::string& folder) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // The directory iterator promises no order; sorting gives the same one on each run.
    std::sort(files.begin(), files.end());
    return files;
}

Descriptions readDescriptions(const std::vector<std::string>& files) {
    Descriptions all;
    std::vector<Entry> entries;
    std::set<std::string> described;
    for (const std::string& file : files)
        for (Entry& entry : ReadEntries(file)) {
            if (entry.kind == "map") described.insert(text(entry, "file"));
            entries.push_back(std::move(entry));
        }
    for (const Entry& entry : entries) {
        if (entry.kind == "map") {
            // True if the ground that belongs to this map has an entry of its own, in whichever
            // file and whether before or after this one.
            const bool own = described.contains(battleGroundOf(text(entry, "file")));
            for (Entry& map : mapsOf(entry, own)) all.maps.push_back(std::move(map));
        } else if (entry.kind == "light") {
            const auto part = [&](const char* field) {
                // Without this test colour would quietly return its default 0, and a forgotten
                // field would turn black.
                if (!find(entry, field))
                    throw SourceError(entry.place, std::string(field) + " is missing");
                return colour(entry, field, 0);
            };
            // Light is filled by position, so this order must match that of its members.
            all.lights.push_back({entry.name, part("zenith"), part("horizon"), part("rock"),
                                  part("haze"), part("surface"), part("lamp")});
        } else {
            throw SourceError(entry.place, entry.kind + " is neither a light nor a map");
        }
    }
    return all;
}
