#include "tools/tables/world.h"

#include "framework/data_file.h"

#include <algorithm>

namespace {

/** The bytes of the text, spread over all of the GUID. */
_GUID GuidOf(const std::string& text) {
    uint64_t halves[2] = {0xcbf29ce484222325, 0x84222325cbf29ce4};
    for (uint64_t& half : halves)
        for (const unsigned char byte : text) half = (half ^ byte) * 0x100000001b3;
    _GUID guid;
    static_assert(sizeof guid == sizeof halves);
    memcpy(&guid, halves, sizeof guid);
    return guid;
}

bool ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    bool found = false;
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) {
        text.replace(at, from.size(), to);
        found = true;
    }
    return found;
}

const std::string* FieldOf(const Entry& entry, std::string_view name) {
    const auto found = std::find_if(entry.fields.begin(), entry.fields.end(),
                                    [name](const auto& field) { return field.first == name; });
    return found == entry.fields.end() ? nullptr : &found->second;
}

void Erase(Fields& fields, std::string_view name) {
    std::erase_if(fields, [name](const auto& field) { return field.first == name; });
}

template <class Change>
void ForEachValue(Entry& entry, Change change) {
    for (auto& [name, value] : entry.fields) change(value);
    for (Entry& part : entry.parts) ForEachValue(part, change);
}

/** One step of a series: "$" is its word and "$+" the next one. Fields that need a next word are
 *  left out of the last step. */
Entry StepOf(Entry entry, const std::vector<std::string>& words, int step) {
    const bool last = step + 1 == int(words.size());
    if (last)
        std::erase_if(entry.fields, [](const auto& field) {
            return field.second.find("$+") != std::string::npos;
        });
    const auto apply = [&](std::string& text) {
        if (!last) ReplaceAll(text, "$+", words[step + 1]);
        ReplaceAll(text, "$", words[step]);
        text = Unroll(text, step);
    };
    apply(entry.name);
    ForEachValue(entry, apply);
    return entry;
}

} // namespace

World::World(const std::vector<std::string>& files) {
    std::vector<Entry> entries;
    for (const std::string& file : files) {
        for (Entry& entry : ReadEntries(file)) {
            if (entry.kind != "kind") {
                entries.push_back(std::move(entry));
                continue;
            }
            const std::vector<std::string> words = Split(entry.name, ' ');
            if (words.size() != 2) throw SourceError(entry.place, "kind NEW BASE is expected");
            entry.kind = words[1];
            kinds_[words[0]] = std::move(entry);
        }
    }
    for (Entry& entry : entries) {
        if (entry.kind != "series") {
            Add(Expand(std::move(entry)));
            continue;
        }
        const std::vector<std::string> words = Split(entry.name, ' ');
        for (const Entry& part : entry.parts) {
            const Entry expanded = Expand(part);
            for (int step = 0; step < int(words.size()); ++step) Add(StepOf(expanded, words, step));
        }
    }
    LinkBack();
}

void World::Add(Entry entry) {
    uint32_t& id = lastIds_[entry.kind];
    const std::string* fixedId = FieldOf(entry, "ID");
    id = fixedId ? std::stoul(*fixedId) : id + 1;
    Erase(entry.fields, "ID");
    names_.emplace(entry.name, records_.size());
    records_.push_back({entry.kind, id, GuidOf(entry.kind + "/" + entry.name), std::move(entry)});
}

Entry World::Expand(Entry entry) const {
    if (!FieldOf(entry, "Name") && !entry.name.empty())
        entry.fields.emplace_back("Name", entry.name);

    for (auto kind = kinds_.find(entry.kind); kind != kinds_.end();
         kind = kinds_.find(entry.kind)) {
        entry.kind = kind->second.kind;
        for (const auto& field : kind->second.fields)
            if (!FieldOf(entry, field.first)) entry.fields.push_back(field);
        entry.parts.insert(entry.parts.end(), kind->second.parts.begin(), kind->second.parts.end());
    }

    // A field that only fills a gap "{field}" is no attribute of its own.
    const Fields gaps = entry.fields;
    for (const auto& gap : gaps) {
        bool used = false;
        ForEachValue(entry, [&](std::string& text) {
            used |= ReplaceAll(text, "{" + gap.first + "}", gap.second);
        });
        if (used) Erase(entry.fields, gap.first);
    }
    for (Entry& part : entry.parts) part = Expand(std::move(part));
    return entry;
}

const World::Record& World::Find(const Place& place, std::string_view name) const {
    std::string list;
    if (const size_t dot = name.find('.'); dot != name.npos) {
        list = name.substr(0, dot);
        for (auto kind = kinds_.find(list); kind != kinds_.end(); kind = kinds_.find(list))
            list = kind->second.kind;
        name.remove_prefix(dot + 1);
    }
    const Record* found = nullptr;
    const auto [first, last] = names_.equal_range(name);
    for (auto entry = first; entry != last; ++entry) {
        const Record& record = records_[entry->second];
        if (!list.empty() && record.list != list) continue;
        if (found) throw SourceError(place, std::string(name) + " names more than one record");
        found = &record;
    }
    if (!found) throw SourceError(place, std::string(name) + " names no record");
    return *found;
}

std::string World::Resolve(const Place& place, std::string_view text) const {
    std::string resolved;
    for (size_t at = 0; at < text.size();) {
        const size_t mark = std::min(text.find_first_of("@#", at), text.size());
        resolved += text.substr(at, mark - at);
        if (mark == text.size()) break;
        at = std::min(text.find_first_of(" ;,:&|*", mark), text.size());
        const Record& record = Find(place, text.substr(mark + 1, at - mark - 1));
        resolved += text[mark] == '@' ? std::string(_Guid2StringA(record.guid).view())
                                      : std::to_string(record.id);
    }
    return resolved;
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
        std::map<const Record*, std::string> ids;
        for (const Record& record : records_) {
            const std::string* target =
                record.list == link.list ? FieldOf(record.entry, link.field) : nullptr;
            if (target)
                ids[&Find(record.entry.place, std::string_view(*target).substr(1))] +=
                    std::to_string(record.id) + ";";
        }
        for (Record& record : records_)
            if (const auto found = ids.find(&record); found != ids.end())
                record.entry.fields.emplace_back(link.back, found->second);
    }
}

void World::Write(const std::string& package) const {
    std::map<std::string, pyx_singlebyte::XmlParse> documents;
    for (const Record& record : records_) {
        pyx_singlebyte::XmlParse& document = documents[record.list];
        document.set_Name(record.list.c_str());
        document.AddAttrib("Version") = "1";
        pyx_singlebyte::XmlNode& node = *document.AddNode("item");
        node.AddAttrib("ID").Format("%u", record.id);
        node.AddAttrib("Guid") = _Guid2StringA(record.guid);
        Fill(node, record.entry);
    }
    for (const auto& [list, document] : documents) {
        pyx_singlebyte::XString file = ("db/" + list + ".xml").c_str();
        file.MakeLower();
        Hollowmere::SaveXmlToFile(document, (package + "/" + file.c_str()).c_str());
    }
}

void World::Fill(pyx_singlebyte::XmlNode& node, const Entry& entry) const {
    for (const auto& [name, value] : entry.fields)
        node.AddAttrib(name.c_str()) = Resolve(entry.place, value).c_str();
    for (const Entry& part : entry.parts) Fill(*node.AddNode(part.kind.c_str()), part);
}
