#pragma once

#include "Classes/att/record_names.h"
#include "framework/xml_document.h"
#include "tools/notation/source.h"

#include <map>

using Hollowmere::RecordNames;

/** The records of all lists, with their names in the sources. */
class World {
public:
    /** Records keep the IDs and GUIDs in `given`; new records are added to it. */
    World(const std::vector<std::string>& files, RecordNames& given);

    /** The entry of a record in the sources, or null. */
    const Entry* FindEntry(const _GUID& guid) const;
    /** The entries of all shapes for maps. */
    const std::vector<Entry>& Placements() const { return placements_; }
    const RecordNames& Names() const { return names_; }

    /** Writes db/<list>.xml for each list. */
    void Write(const std::string& package) const;
    /** Writes the shapes for the maker of the maps. */
    void WritePlacements(const std::string& file) const;
    /** Reads the measured values, one "name number" on each line. In the sources, "~name" and
     *  "{~name}" within a text are replaced by that number, or by 0 if it was not measured yet. */
    void ReadMeasured(const std::string& file);
    /** The text with all names in it replaced. */
    std::string Resolve(const Place& place, std::string_view text) const;

private:
    void Add(Entry entry, RecordNames& given);
    /** Resolves the entry's kind to a list or an element. The entry's fields override those of the
     *  kind. */
    Entry Expand(Entry entry) const;
    /** Adds the missions to the records of the characters that offer them or take them back. */
    void LinkBack();
    void Fill(pyx_singlebyte::XmlNode& node, const Entry& entry) const;
    std::string Measured(std::string_view name) const;

    std::map<std::string, Entry, std::less<>> kinds_; // the `kind` of each entry is its base
    std::vector<Entry> records_;                      // entries whose kind is a list
    RecordNames names_;                               // in the same order
    std::vector<Entry> placements_;
    std::map<std::string, uint32_t> lastIds_;
    std::map<std::string, std::string, std::less<>> measured_;
};
