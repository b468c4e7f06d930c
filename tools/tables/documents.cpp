/*
 * Builds the XML documents of the package from their sources. WriteDocuments groups the files
 * below the folder by the document they belong to, and a Part then joins one file after another to
 * the same tree, while World replaces record names in attributes and texts. The result is saved
 * under the same relative path. A malformed part or an attribute that is defined twice ends the
 * run with a SourceError.
 */
#include "tools/tables/documents.h"

#include "framework/data_file.h"
#include "framework/whole_file.h"

#include <algorithm>
#include <filesystem>

namespace {

namespace fs = std::filesystem;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

/** A part that is joined to a document. */
class Part {
public:
    Part(const World& world, const std::string& file, bool sections)
        : world_(world), place_{file}, sections_(sections) {}

    void Add(XmlNode& document) const {
        XmlParse part;
        if (!part.Parse(PYX::WholeFile(place_.file).c_str()))
            throw SourceError(place_, "is malformed");
        // The root element is shared by the parts: their attributes and children meet in it, and
        // the last part decides its name.
        document.set_Name(part.get_Name());
        Join(document, part);
    }

private:
    /** In a configuration, sections with the same name are merged; other elements are appended. */
    void Join(XmlNode& to, const XmlNode& from) const {
        // Goes by index, so that attributes are added in the order that the parser recorded.
        for (const auto& [name, value, index] : Ordered(from)) {
            if (to.FindAttrib(name))
                throw SourceError(place_, std::string(name) + " is defined twice");
            to.AddAttrib(name) = Resolve(value);
        }
        // A part without text must not erase the text that an earlier part has set.
        if (!from.get_Text().IsEmpty()) to.set_Text(Resolve(from.get_Text()));
        for (const REF<XmlNode>& child : from.get_Children()) {
            if (child->get_Name().view().starts_with('!')) continue; // a comment
            // Join calls itself, so in a configuration sections are merged at deeper levels too,
            // and also when one file repeats a name.
            XmlNode* section = sections_ ? to.FindFirstNode(child->get_Name()) : nullptr;
            Join(section ? *section : *to.AddNode(child->get_Name()), *child);
        }
    }
    static std::vector<pyx_singlebyte::XmlAttrib> Ordered(const XmlNode& node) {
        auto attributes = node.get_Attributes();
        std::sort(attributes.begin(), attributes.end(),
                  [](const auto& a, const auto& b) { return a.index < b.index; });
        return attributes;
    }
    pyx_singlebyte::XString Resolve(const pyx_singlebyte::XString& text) const {
        return world_.Resolve(place_, text.view()).c_str();
    }

    const World& world_;
    Place place_;
    bool sections_;
};

} // namespace

void WriteDocuments(const World& world, const std::string& folder, const std::string& package) {
    std::map<fs::path, std::vector<fs::path>> documents;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        // Only the direct parent folder decides: config/a.xml/1.xml is a part of config/a.xml,
        // while config/a.xml is a document with itself as its single part.
        const bool part = entry.path().parent_path().extension() == ".xml";
        documents[part ? entry.path().parent_path() : entry.path()].push_back(entry);
    }
    for (auto& [path, parts] : documents) {
        const fs::path name = fs::relative(path, folder);
        // A directory is listed in no particular order. Sorting fixes the order of appended
        // elements and which text is kept, so that the output is the same on each run.
        std::sort(parts.begin(), parts.end());
        XmlParse document;
        // The first folder of the relative path selects the way of joining: below "config"
        // sections are merged, elsewhere elements are appended.
        for (const fs::path& part : parts)
            Part(world, part, *name.begin() == "config").Add(document);
        fs::create_directories((package / name).parent_path());
        Hollowmere::SaveXmlToFile(document, (package / name).c_str());
    }
}
