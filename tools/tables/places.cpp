/*
 * Finds the source line for a fault, either from the World's entry of a record and its nested
 * parts or from the rows that AddRows has stored for a table.
 */
#include "tools/tables/places.h"

#include <algorithm>

namespace {

/** The n-th part of that kind below the entry; `n` is counted down. */
const Entry* FindPart(const Entry& entry, std::string_view kind, size_t& n) {
    for (const Entry& part : entry.parts) {
        // Walks depth first, a part before its own parts. `n` is shared by the whole recursion and
        // falls only when the kind matches, so the count goes on across nesting levels.
        if (part.kind == kind && n-- == 0) return &part;
        if (const Entry* deeper = FindPart(part, kind, n)) return deeper;
    }
    return nullptr;
}

} // namespace

void Places::AddRows(const std::string& table, std::vector<Place> rows) {
    rows_[table] = std::move(rows);
}

Place Places::Of(const _GUID& record, std::string_view part, size_t n) const {
    const Entry* entry = world_.FindEntry(record);
    if (!entry) return {};
    const Entry* found = part.empty() ? nullptr : FindPart(*entry, part, n);
    // If there is no such part, the place of the record itself is still a useful hint.
    return found ? found->place : entry->place;
}

Place Places::Row(const std::string& table, size_t row) const {
    const auto rows = rows_.find(table);
    if (rows == rows_.end()) return {};
    // Index 0 is the header, so row 0 is at index 1. A row beyond the end yields the last place.
    // The list must contain at least the header, or size() - 1 would wrap around.
    return rows->second[std::min(row + 1, rows->second.size() - 1)];
}
