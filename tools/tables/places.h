#pragma once

#include "tools/tables/world.h"

#include <map>

/** The file and line of all data in the sources, for checks that run after everything was read. */
class Places {
public:
    explicit Places(const World& world) : world_(world) {}
    const World& Sources() const { return world_; }
    /** `rows` begins with the place of the header. */
    void AddRows(const std::string& table, std::vector<Place> rows);

    /** The place of a record, or of its n-th part of that kind, counted from 0. */
    Place Of(const _GUID& record, std::string_view part = {}, size_t n = 0) const;
    /** The place of a row of a table or a setting, counted without the header. */
    Place Row(const std::string& table, size_t row) const;

private:
    const World& world_;
    std::map<std::string, std::vector<Place>> rows_;
};

/** Faults in the data, each with its place. */
using Faults = std::vector<std::string>;

template <class... Words>
void AddFault(Faults& faults, const Place& place, const Words&... words) {
    std::string text = place.file + ":" + std::to_string(place.line) + ": ";
    (text.append(words), ...);
    faults.push_back(std::move(text));
}
