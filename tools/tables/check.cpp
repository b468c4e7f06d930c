#include "tools/tables/check.h"

#include "framework/data_file.h"
#include "framework/guid.h"
#include "framework/whole_file.h"

#include <algorithm>
#include <filesystem>
#include <regex>
#include <set>

namespace {

using pyx_singlebyte::XmlNode;

class Check {
public:
    void ReadDocument(const std::string& file) {
        pyx_singlebyte::XmlParse document;
        if (!document.Parse(PYX::WholeFile(file).c_str())) return Fault(file, "is malformed");
        std::set<std::string> ids;
        for (const auto& record : document.get_Children()) {
            if (!record->FindAttrib("Guid")) continue;
            const std::string name = record->FindAttribValue("Name").c_str();
            const std::string guid = record->FindAttribValue("Guid").c_str();
            if (!_String2Guid(guid.c_str()) || !guids_.insert(guid).second)
                Fault(file, name + " has no GUID of its own");
            if (!ids.insert(record->FindAttribValue("ID").c_str()).second)
                Fault(file, name + " has no ID of its own");
        }
        Collect(file, document);
    }

    void ReadTable(const std::string& file) {
        const std::string text = PYX::WholeFile(file);
        Hollowmere::CSVRows rows;
        Hollowmere::LoadCSVFromString(rows, text.data(), int(text.size()));
        if (rows.size() < 2) Fault(file, "has no rows");
        for (size_t i = 0; i < rows.size(); ++i) {
            const std::string line = "row " + std::to_string(i);
            const bool blank = std::all_of(rows[i].begin(), rows[i].end(),
                                           [](const auto& cell) { return cell.IsEmpty(); });
            if (blank)
                Fault(file, line + " is blank");
            else if (rows[i].size() < rows[0].size())
                Fault(file, line + " is shorter than the header");
        }
        Collect(file, text);
    }

    std::vector<std::string> Faults() {
        for (const auto& [file, guid] : references_)
            if (!guids_.count(guid)) Fault(file, guid + " names no record");
        return faults_;
    }

private:
    void Fault(const std::string& file, const std::string& what) {
        faults_.push_back(std::filesystem::path(file).filename().string() + ": " + what);
    }
    void Collect(const std::string& file, const std::string& text) {
        static const std::regex kGuid("[0-9A-Fa-f]{8}(-[0-9A-Fa-f]{4}){3}-[0-9A-Fa-f]{12}");
        for (std::sregex_iterator found(text.begin(), text.end(), kGuid), end; found != end;
             ++found)
            references_.emplace_back(file, found->str());
    }
    void Collect(const std::string& file, const XmlNode& node) {
        Collect(file, node.get_Text().c_str());
        for (const auto& attribute : node.get_Attributes()) Collect(file, attribute.value.c_str());
        for (const auto& child : node.get_Children()) Collect(file, *child);
    }

    std::set<std::string> guids_;
    std::vector<std::pair<std::string, std::string>> references_;
    std::vector<std::string> faults_;
};

} // namespace

std::vector<std::string> FaultsOf(const std::string& dbFolder) {
    Check check;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(dbFolder)) {
        if (entry.path().extension() == ".xml") check.ReadDocument(entry.path());
        if (entry.path().extension() == ".csv") check.ReadTable(entry.path());
    }
    return check.Faults();
}
