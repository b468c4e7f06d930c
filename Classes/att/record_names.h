#pragma once

#include "framework/guid.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Hollowmere {

/** The names that the data sources give to the game's records. Asset tools, local servers, tests
 *  and journeys use them; the game itself has no such list.
 *
 *  A name is "灯花糕", or "妖怪.渡口水猴" when two lists have the same name; the part before the
 *  dot is the list or one of its kinds. Every failure to find or add a name throws
 *  std::runtime_error. */
class RecordNames {
public:
    struct Entry {
        std::string list;
        std::string name;
        uint32_t id = 0;
        _GUID guid;
    };

    RecordNames() = default;
    /** Reads lines "list name ID GUID", and "kind list" for other names of a list. The build writes
     *  such a file beside the package's assets: package/names.txt. */
    explicit RecordNames(const std::string& file);
    void Save(const std::string& file) const;

    /** The reference is valid until the next Add. */
    const Entry& Find(std::string_view name) const;
    _GUID Guid(std::string_view name) const { return Find(name).guid; }
    uint32_t Id(std::string_view name) const { return Find(name).id; }
    /** Replaces "@name" by the GUID and "#name" by the ID where they stand as separate words. */
    std::string Resolve(std::string_view text) const;

    /** Throws when the name, ID or GUID exists already. */
    void Add(Entry entry);
    void AddKind(std::string_view kind, std::string_view list) { kinds_.emplace(kind, list); }
    const std::vector<Entry>& Entries() const { return entries_; }

private:
    std::vector<Entry> entries_;
    std::map<std::string, std::string, std::less<>> kinds_;
};

} // namespace Hollowmere
