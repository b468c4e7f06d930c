/*
 * Turns entries from the sources into numbered records and writes them as XML. The constructor
 * sets kinds aside, expands the remaining entries, steps through series and passes the results to
 * Add, which gives each record its ID and GUID; LinkBack then needs the complete set. Entry i of
 * `names_` belongs to `records_[i]`, and lookups, links and writing rely on this shared order.
 * Texts stay unresolved until they are written, so measured values must be read before Write,
 * while LinkBack resolves its targets within the constructor, before any are known.
 */
#include "tools/tables/world.h"

#include "framework/data_file.h"
#include "tools/tables/reading.h"
#include "tools/tables/telling.h"

#include <algorithm>

namespace {

// Compared after Expand, so entries of a kind based on this one count too. They get no ID or GUID.
constexpr std::string_view kPlacement = "Shape";

// Hashes the text twice from different start values, one for each half. The result depends on the
// text alone, so an unchanged seed gives the same GUID in each run.
_GUID GuidOf(const std::string& text) {
    uint64_t halves[2] = {0xcbf29ce484222325, 0x84222325cbf29ce4};
    for (uint64_t& half : halves)
        for (const unsigned char byte : text) half = (half ^ byte) * 0x100000001b3;
    _GUID guid;
    static_assert(sizeof guid == sizeof halves);
    memcpy(&guid, halves, sizeof guid);
    return guid;
}

// Goes on behind the inserted text, so a replacement that contains `from` is not replaced again.
// `from` must not be empty, or the search would match everywhere and not end.
bool ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    bool found = false;
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) {
        text.replace(at, from.size(), to);
        found = true;
    }
    return found;
}

void Erase(Fields& fields, std::string_view name) {
    std::erase_if(fields, [name](const auto& field) { return field.first == name; });
}

/** Adds the place in the sources to errors of `step`. */
template <class Step>
auto Told(const Place& place, Step step) {
    // Other exceptions, such as the std::invalid_argument of std::stoul, pass through without a
    // place.
    try {
        return step();
    } catch (const std::runtime_error& error) {
        throw SourceError(place, error.what());
    }
}

template <class Fits>
const RecordNames::Entry* FindIf(const RecordNames& names, Fits fits) {
    const auto found = std::find_if(names.Entries().begin(), names.Entries().end(), fits);
    return found == names.Entries().end() ? nullptr : &*found;
}

/** Assigns a GUID that is derived from the name, and an ID: `id` if `fixed`, else the first free
 *  one from `id` on. */
const RecordNames::Entry& GiveNumbers(const Entry& entry, uint32_t id, bool fixed,
                                      RecordNames& given) {
    // IDs are unique within a list only: from 5 on, with 5 and 6 taken in the same list, the
    // result is 7.
    while (!fixed && FindIf(given, [&](const auto& other) {
        return other.list == entry.kind && other.id == id;
    }))
        ++id;
    // The GUID may be taken by a renamed record that had this name before.
    std::string seed = entry.kind + "/" + entry.name;
    // GUIDs must differ across all lists, so the list is not compared here. Each clash adds one
    // more "+" to the seed and hashes again.
    while (FindIf(given, [&](const auto& other) { return other.guid == GuidOf(seed); }))
        seed += '+';
    given.Add({entry.kind, entry.name, id, GuidOf(seed)});
    return given.Entries().back();
}

// Visits the values of fields at any depth, but neither field names nor the names of entries and
// parts.
template <class Change>
void ForEachValue(Entry& entry, Change change) {
    for (auto& [name, value] : entry.fields) change(value);
    for (Entry& part : entry.parts) ForEachValue(part, change);
}

/** Splits a list of values. "3x value" stands for three equal ones. */
std::vector<std::string> Values(const std::string& list) {
    std::vector<std::string> values;
    size_t times = 1;
    for (const std::string& word : Split(list, ' ')) {
        // The count is a single digit: "3x 10 20" gives 10, 10, 10, 20, while "12x" is taken as a
        // value itself.
        const bool repeats = word.size() == 2 && isdigit(word[0]) && word[1] == 'x';
        if (!repeats) values.insert(values.end(), times, word);
        times = repeats ? size_t(word[0] - '0') : 1;
    }
    return values;
}

/** The values of a series: the words in its name, and the values of its fields for each step. */
struct Series {
    explicit Series(const Entry& entry) : words(Split(entry.name, ' ')) {
        for (const auto& [name, value] : entry.fields) {
            more.emplace_back("$" + name, Values(value));
            // StepOf indexes these values by step without a check of its own, so the counts must
            // match here.
            if (more.back().second.size() != words.size())
                throw SourceError(entry.place, name + " needs a value for each step");
        }
    }

    std::vector<std::string> words;
    std::vector<std::pair<std::string, std::vector<std::string>>> more;
};

/** One step of a series: "$" is its word and "$+" the next one. Fields that need a next word are
 *  left out of the last step. */
Entry StepOf(Entry entry, const Series& series, int step) {
    const std::vector<std::string>& words = series.words;
    const bool last = step + 1 == int(words.size());
    // Must come before the replacements, which would turn the "$" of "$+" into the current word.
    // For the words "Iron Steel", a field "$+" becomes "Steel" in step 0 and is dropped in step 1.
    if (last)
        std::erase_if(entry.fields, [](const auto& field) {
            return field.second.find("$+") != std::string::npos;
        });
    const auto apply = [&](std::string& text) {
        // Longer placeholders go first because each starts with "$"; replacing the bare "$"
        // earlier would destroy them.
        for (const auto& [name, others] : series.more) ReplaceAll(text, name, others[step]);
        if (!last) ReplaceAll(text, "$+", words[step + 1]);
        ReplaceAll(text, "$", words[step]);
        text = Unroll(text, step);
    };
    apply(entry.name);
    ForEachValue(entry, apply);
    return entry;
}

} // namespace

World::World(const std::vector<std::string>& files, RecordNames& given) {
    std::vector<Entry> entries;
    for (const std::string& file : files) {
        for (Entry& entry : ReadEntries(file)) {
            // Kinds are collected from all files before anything is expanded, so an entry may use
            // a kind that is defined later or in another file.
            if (entry.kind != "kind") {
                entries.push_back(std::move(entry));
                continue;
            }
            const std::vector<std::string> words = Split(entry.name, ' ');
            if (words.size() != 2) throw SourceError(entry.place, "kind NEW BASE is expected");
            entry.kind = words[1];
            // Copied because the entry is moved into the map before the error may need its place.
            const Place place = entry.place;
            if (!kinds_.emplace(words[0], std::move(entry)).second)
                throw SourceError(place, "there is a kind " + words[0] + " already");
        }
    }
    for (Entry& entry : entries) {
        if (entry.kind != "series") {
            Entry alone = Expand(std::move(entry));
            ForEachValue(alone, [](std::string& text) { text = Unroll(text, 0); });
            Add(std::move(alone), given);
            continue;
        }
        const Series series(entry);
        for (const Entry& part : entry.parts) {
            // Expanded before the steps, so "$" also works in fields and parts that come from the
            // kind.
            const Entry expanded = Expand(part);
            for (int step = 0; step < int(series.words.size()); ++step)
                Add(StepOf(expanded, series, step), given);
        }
    }
    for (const auto& [name, kind] : kinds_) {
        std::string list = kind.kind;
        // Follows the bases down to a name that is not a kind; a circle of kinds would not end.
        // Only lists that got records are registered, which leaves out placements.
        for (auto base = kinds_.find(list); base != kinds_.end(); base = kinds_.find(list))
            list = base->second.kind;
        if (lastIds_.count(list)) names_.AddKind(name, list);
    }
    LinkBack();
}

void World::Add(Entry entry, RecordNames& given) {
    if (entry.kind == kPlacement) {
        placements_.push_back(std::move(entry));
        return;
    }
    const std::string* fixedId = FieldOf(entry, "ID");
    // A reference, so the changes below carry over to the next record of the list. A new list
    // starts from 0 and its first record tries ID 1.
    uint32_t& id = lastIds_[entry.kind];
    // Numbering goes on from a fixed ID: after 100, the next record without one tries 101.
    id = fixedId ? std::stoul(*fixedId) : id + 1;
    Told(entry.place, [&] {
        const RecordNames::Entry* known = FindIf(given, [&](const auto& other) {
            return other.list == entry.kind && other.name == entry.name;
        });
        if (known && fixedId && known->id != id)
            throw std::runtime_error(entry.name + " keeps its ID " + std::to_string(known->id));
        if (!known) known = &GiveNumbers(entry, id, fixedId, given);
        // A known record keeps its old ID, and the count continues from there.
        id = known->id;
        names_.Add(*known);
    });
    // Write adds the ID as an attribute of its own. `fixedId` points into these fields and must
    // not be used from here on.
    Erase(entry.fields, "ID");
    if (entry.kind == "MissionAttribute") TellWages(entry);
    if (entry.kind == "SkillAttribute") TellEffects(entry);
    records_.push_back(std::move(entry));
}

Entry World::Expand(Entry entry) const {
    // Added before the kinds are applied, so that the entry's name wins over a "Name" field of a
    // kind.
    if (!FieldOf(entry, "Name") && !entry.name.empty())
        entry.fields.emplace_back("Name", entry.name);

    // Goes from the nearest kind to the farthest and adds only missing fields, so nearer ones win.
    // Parts are not overridden but add up.
    for (auto kind = kinds_.find(entry.kind); kind != kinds_.end();
         kind = kinds_.find(entry.kind)) {
        entry.kind = kind->second.kind;
        for (const auto& field : kind->second.fields)
            if (!FieldOf(entry, field.first)) entry.fields.push_back(field);
        entry.parts.insert(entry.parts.end(), kind->second.parts.begin(), kind->second.parts.end());
    }

    // A field that fills a placeholder "{field}" does not become an attribute.
    const Fields gaps = entry.fields;
    // Loops over a copy because used fields are erased on the way. With Level "5", the text "Needs
    // {Level}" becomes "Needs 5" and Level is dropped.
    for (const auto& gap : gaps) {
        bool used = false;
        ForEachValue(entry, [&](std::string& text) {
            used |= ReplaceAll(text, "{" + gap.first + "}", gap.second);
        });
        if (used) Erase(entry.fields, gap.first);
    }
    // Comes after the filling, so the fields of this entry reach the values written in its parts,
    // but not those that the kinds of the parts add here.
    for (Entry& part : entry.parts) part = Expand(std::move(part));
    return entry;
}

const Entry* World::FindEntry(const _GUID& guid) const {
    const auto& names = names_.Entries();
    const auto found = std::ranges::find(names, guid, &RecordNames::Entry::guid);
    return found == names.end() ? nullptr : &records_[size_t(found - names.begin())];
}

void World::ReadMeasured(const std::string& file) {
    for (Entry& entry : ReadEntries(file)) measured_[entry.kind] = entry.name;
}

std::string World::Measured(std::string_view name) const {
    const auto found = measured_.find(name);
    return found == measured_.end() ? "0" : found->second;
}

std::string World::Resolve(const Place& place, std::string_view text) const {
    if (text.starts_with('~')) return Measured(text.substr(1));
    std::string told(text);
    // For "{~gold}", `begin` is 0 and `end` is 6: the four characters from 2 on are the name, and
    // all seven are replaced. An unclosed "{~" ends the loop.
    for (size_t begin, end; (begin = told.find("{~")) != std::string::npos &&
                            (end = told.find('}', begin)) != std::string::npos;)
        told.replace(begin, end - begin + 1, Measured(told.substr(begin + 2, end - begin - 2)));
    return Told(place, [&] { return names_.Resolve(told); });
}

void World::LinkBack() {
    struct {
        const char* list;
        const char* field;
        const char* back;
    } static constexpr kLinks[] = {
        {"MissionAttribute", "AcceptNavigate", "AcceptMission"},
        {"MissionAttribute", "CompletedNavigate", "CompleteMission"},
    };
    for (const auto& link : kLinks) {
        // Collects all IDs for a target first, as several missions may share one: 7 and 9 give
        // "7;9;".
        std::map<_GUID, std::string> ids;
        for (size_t i = 0; i < records_.size(); ++i) {
            const Entry& record = records_[i];
            const std::string* target =
                record.kind == link.list ? FieldOf(record, link.field) : nullptr;
            if (!target) continue;
            const _GUID guid = _String2Guid(Resolve(record.place, *target).c_str());
            ids[guid] += std::to_string(names_.Entries()[i].id) + ";";
        }
        for (size_t i = 0; i < records_.size(); ++i)
            if (const auto found = ids.find(names_.Entries()[i].guid); found != ids.end())
                records_[i].fields.emplace_back(link.back, found->second);
    }
}

void World::Write(const std::string& package) const {
    std::map<std::string, pyx_singlebyte::XmlParse> documents;
    std::vector<pyx_singlebyte::XmlNode*> nodes;
    for (size_t i = 0; i < records_.size(); ++i) {
        const auto& [list, name, id, guid] = names_.Entries()[i];
        // Adding a list to a std::map does not move the other documents, so the node pointers kept
        // for the check below stay usable.
        pyx_singlebyte::XmlParse& document = documents[list];
        document.set_Name(list.c_str());
        document.AddAttrib("Version") = "1";
        nodes.push_back(document.AddNode("item"));
        nodes.back()->AddAttrib("ID").Format("%u", id);
        nodes.back()->AddAttrib("Guid") = _Guid2StringA(guid);
        Fill(*nodes.back(), records_[i]);
    }
    for (const auto& [list, document] : documents) {
        pyx_singlebyte::XString file = ("db/" + list + ".xml").c_str();
        // Only the part below the package is lowered; the package path keeps its case.
        file.MakeLower();
        Hollowmere::SaveXmlToFile(document, (package + "/" + file.c_str()).c_str());
    }
    // Some records look up others while they are read.
    for (size_t i = 0; i < records_.size(); ++i) ExpectReadable(records_[i], *nodes[i]);
}

void World::WritePlacements(const std::string& file) const {
    pyx_singlebyte::XmlParse document;
    document.set_Name("placements");
    for (const Entry& entry : placements_) {
        pyx_singlebyte::XmlNode& node = *document.AddNode(entry.kind.c_str());
        Fill(node, entry);
        ExpectReadable(entry, node);
    }
    Hollowmere::SaveXmlToFile(document, file.c_str());
}

// Calls itself for parts, which become child nodes named after their expanded kind.
void World::Fill(pyx_singlebyte::XmlNode& node, const Entry& entry) const {
    for (const auto& [name, value] : entry.fields)
        node.AddAttrib(name.c_str()) = Resolve(entry.place, value).c_str();
    for (const Entry& part : entry.parts) Fill(*node.AddNode(part.kind.c_str()), part);
}
