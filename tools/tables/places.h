#pragma once

#include "tools/tables/world.h"

#include <map>

/** Where all data were written, for what can only be judged when all of it is read. */
class Places {
public:
    explicit Places(const World& world) : world_(world) {}
    const World& Sources() const { return world_; }
    /** The first place is that of the header. */
    void AddRows(const std::string& table, std::vector<Place> rows);

    /** Of a record, or of the n-th part of that kind in it, counted from 0. */
    Place Of(const _GUID& record, std::string_view part = {}, size_t n = 0) const;
    /** Of a row as the game counts them: without the header. */
    Place Row(const std::string& table, size_t row) const;

private:
    const World& world_;
    std::map<std::string, std::vector<Place>> rows_;
};

/** What is wrong with the data, each told with its place. */
using Faults = std::vector<std::string>;

template <class... Words>
void AddFault(Faults& faults, const Place& place, const Words&... words) {
    std::string text = place.file + ":" + std::to_string(place.line) + ": ";
    (text.append(words), ...);
    faults.push_back(std::move(text));
}
