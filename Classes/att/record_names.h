#pragma once

#include "framework/guid.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Hollowmere {

/** What the sources of the data call the records of the game, for everybody who writes about them:
 *  the makers of assets, the local servers, tests and journeys. The game itself has no such list.
 *
 * A name is "灯花糕", or "妖怪.渡口水猴" where records of two lists have the same one; before the
 * dot stands the list or one of its kinds. Whatever can't be found or added is a
 * std::runtime_error. */
class RecordNames {
public:
    struct Entry {
        std::string list;
        std::string name;
        uint32_t id = 0;
        _GUID guid;
    };

    RecordNames() = default;
    /** Reads lines "list name ID GUID", and "kind list" for what else a list is called. The build
     *  leaves such a file beside the package's assets: package/names.txt. */
    explicit RecordNames(const std::string& file);
    void Save(const std::string& file) const;

    /** Good until the next Add. */
    const Entry& Find(std::string_view name) const;
    _GUID Guid(std::string_view name) const { return Find(name).guid; }
    uint32_t Id(std::string_view name) const { return Find(name).id; }
    /** The text with "@name" replaced by the GUID and "#name" by the ID, where they are words. */
    std::string Resolve(std::string_view text) const;

    /** Refuses a name, ID or GUID that is there already. */
    void Add(Entry entry);
    void AddKind(std::string_view kind, std::string_view list) { kinds_.emplace(kind, list); }
    const std::vector<Entry>& Entries() const { return entries_; }

private:
    std::vector<Entry> entries_;
    std::map<std::string, std::string, std::less<>> kinds_;
};

} // namespace Hollowmere
