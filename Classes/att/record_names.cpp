/*
 * Keeps a table of record names with their IDs and GUIDs, read from a text file or filled through
 * Add, and translates names for its callers. Find is the one lookup, and Resolve uses it for each
 * marked word of a text. Add checks each entry against the earlier ones, so Find can rely on a
 * name being unique within its list.
 */
#include "Classes/att/record_names.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace Hollowmere {

namespace {

std::string Quoted(std::string_view name) {
    return "\"" + std::string(name) + "\"";
}

} // namespace

RecordNames::RecordNames(const std::string& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file + " cannot be read");
    int number = 0;
    for (std::string line; std::getline(stream, line);) {
        // Counted before comments and empty lines are skipped, so that error messages give the
        // true line number.
        ++number;
        if (line.empty() || line[0] == '#') continue;
        // A line has three single words around the name, which may itself contain blanks.
        const size_t name = line.find(' ') + 1, guid = line.rfind(' ') + 1;
        // The first and the last blank are the same one, so the line has two words: a kind and its
        // list.
        if (guid == name) {
            AddKind(line.substr(0, name - 1), line.substr(name));
            continue;
        }
        try {
            // In "Item Red Fox 12 G" the name starts at 5 and the GUID at 16; the search back from
            // 14 finds the blank at 12, so the ID starts at 13 and the name has 13 - 5 - 1 = 7
            // characters. stoul stops at the blank after the digits.
            const size_t id = line.rfind(' ', guid - 2) + 1;
            Add({line.substr(0, name - 1), line.substr(name, id - name - 1),
                 uint32_t(std::stoul(line.substr(id))), _String2Guid(line.c_str() + guid)});
        } catch (const std::exception& error) {
            throw std::runtime_error(file + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}

void RecordNames::Save(const std::string& file) const {
    std::ofstream stream(file);
    for (const auto& [kind, list] : kinds_) stream << kind << ' ' << list << '\n';
    std::vector<Entry> entries = entries_;
    // Sorts a copy by list; the stable sort keeps the order of adding within each list.
    std::stable_sort(entries.begin(), entries.end(),
                     [](const Entry& a, const Entry& b) { return a.list < b.list; });
    for (const Entry& entry : entries)
        stream << entry.list << ' ' << entry.name << ' ' << entry.id << ' '
               << _Guid2StringA(entry.guid).view() << '\n';
    // A file that could not be opened leaves the stream failed as well, so this one check covers
    // opening and writing.
    if (!stream.flush()) throw std::runtime_error(file + " cannot be written");
}

const RecordNames::Entry& RecordNames::Find(std::string_view name) const {
    std::string_view list, rest = name;
    // Only the first dot separates: "Item.A.B" looks for "A.B" in Item. A record whose own name
    // has a dot is therefore found only with its list in front.
    if (const size_t dot = name.find('.'); dot != name.npos) {
        list = name.substr(0, dot);
        rest = name.substr(dot + 1);
        if (const auto kind = kinds_.find(list); kind != kinds_.end()) list = kind->second;
    }
    const auto fits = [&](const Entry& entry) {
        return entry.name == rest && (list.empty() || entry.list == list);
    };
    const auto found = std::find_if(entries_.begin(), entries_.end(), fits);
    if (found == entries_.end()) throw std::runtime_error(Quoted(name) + " names no record");
    // Can only happen without a list in front, because Add refuses a second equal name in one
    // list.
    if (std::any_of(found + 1, entries_.end(), fits))
        throw std::runtime_error(Quoted(name) + " names more than one record");
    return *found;
}

std::string RecordNames::Resolve(std::string_view text) const {
    constexpr std::string_view kAround = " ;,:&|*\n\t";
    std::string resolved;
    for (size_t at = 0; at < text.size();) {
        // If Fox has ID 12, "Cost:#Fox;LL@key" becomes "Cost:12;LL@key". The separator after a
        // name is copied with the next piece of text.
        size_t mark = text.find_first_of("@#", at);
        // "LL@key" is a translation key, not a name.
        while (mark != text.npos && mark > 0 && kAround.find(text[mark - 1]) == kAround.npos)
            mark = text.find_first_of("@#", mark + 1);
        resolved += text.substr(at, mark - at);
        if (mark == text.npos) break;
        // The name ends at the next separator, so a name that contains a blank cannot be used
        // here.
        at = std::min(text.find_first_of(kAround, mark), text.size());
        const Entry& entry = Find(text.substr(mark + 1, at - mark - 1));
        if (text[mark] == '@')
            resolved += _Guid2StringA(entry.guid).view();
        else
            resolved += std::to_string(entry.id);
    }
    return resolved;
}

void RecordNames::Add(Entry entry) {
    if (!entry.guid) throw std::runtime_error(Quoted(entry.name) + " has no GUID");
    // Names and IDs must be unique within a list, GUIDs across all lists. The scan ends before the
    // entry is stored, so a refused entry changes nothing.
    for (const Entry& other : entries_) {
        const bool sameList = other.list == entry.list;
        if ((sameList && (other.name == entry.name || other.id == entry.id)) ||
            other.guid == entry.guid)
            throw std::runtime_error(Quoted(entry.name) + " has the name, ID or GUID of " +
                                     Quoted(other.name));
    }
    entries_.push_back(std::move(entry));
}

} // namespace Hollowmere
