#pragma once

#include "framework/guid.h"
#include "framework/xml_document.h"
#include "tools/tables/source.h"

#include <map>

/** The records of all lists, and what the sources call them.
 *
 * A record's GUID comes from its list and its name, so it stays the same whatever is added around
 * it. Sources name records: "@name" stands for the GUID and "#name" for the ID, "@kind.name" where
 * two lists have the same name. */
class World {
public:
    explicit World(const std::vector<std::string>& files);

    /** Writes db/<list>.xml each. */
    void Write(const std::string& package) const;
    /** The text with all names in it replaced. */
    std::string Resolve(const Place& place, std::string_view text) const;

private:
    struct Record {
        std::string list;
        uint32_t id;
        _GUID guid;
        Entry entry;
    };

    void Add(Entry entry);
    /** The entry in terms of lists and elements: what its kind says is laid under what it says. */
    Entry Expand(Entry entry) const;
    /** Writes links on their other side too: who offers a mission lists it. */
    void LinkBack();
    const Record& Find(const Place& place, std::string_view name) const;
    void Fill(pyx_singlebyte::XmlNode& node, const Entry& entry) const;

    std::map<std::string, Entry, std::less<>> kinds_; // an entry's own kind is its base
    std::vector<Record> records_;
    std::map<std::string, uint32_t> lastIds_;
    std::multimap<std::string, size_t, std::less<>> names_; // place in records_
};
