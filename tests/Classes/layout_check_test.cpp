/*
 * Compares the layouts in the package with the code that uses them. One test builds each layout
 * file and fails on any line in the log that is not about a control still to be built. The other
 * goes through the registered LayoutNeeds and checks that the built layout has the parts, and its
 * XML the callback names, that the code asks for. Both empty the screen after each layout.
 */
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "tests/Classes/dialog_stage.h"

#include <set>

using namespace Hollowmere;
namespace fs = std::filesystem;
using pane::Node;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

namespace {

// A relative path, so the tests have to run in the folder that contains package.
const std::string kPackage = "package/assets/";
const std::set<std::string> kNoLayouts = {"ui_config_common.xml", "ui_data.xml",
                                          "scene_path_config.xml"};

class LayoutCheck : public DialogStage {
protected:
    static bool isFile(const std::string& source) { return source.ends_with(".xml"); }

    /** Controls that layouts use already and that are still to be built. */
    static bool tellsOfMissingControl(const std::string& line) {
        return line.find("[value_icon") != std::string::npos;
    }

    // A source is either a layout file, known by its ending .xml, or the name of a common
    // template; the two are built by different calls.
    Node* buildSource(const std::string& source) {
        if (!isFile(source)) return layouts().createCommonCtrlByName(source.c_str(), screen);
        return layouts().createLayerWithXmlByPath<CommonLayer>(source.c_str(), screen);
    }

    /** The callback names of an element, those of the templates that it uses included. */
    void collectCallbacks(const XmlNode& element, std::set<std::string>& names) {
        // An element without a callback adds an empty name, which does no harm to the lookups. A
        // template is followed only if the element has no ctype of its own.
        names.insert(element.FindAttribValue("callback").c_str());
        if (element.FindAttribValue("ctype").IsEmpty())
            if (const XmlNode* common =
                    layouts().getCommonData(element.FindAttribValue("common_type")))
                collectCallbacks(*common, names);
        // FindNextNode keeps its place in the cursor, so each element needs a cursor of its own
        // that starts at zero.
        int cursor = 0;
        while (const XmlNode* child = element.FindNextNode(cursor, "child"))
            collectCallbacks(*child, names);
    }
    std::set<std::string> callbacksOf(const std::string& source) {
        std::set<std::string> names;
        XmlParse document;
        if (!isFile(source)) {
            if (const XmlNode* common = layouts().getCommonData(source.c_str()))
                collectCallbacks(*common, names);
        } else if (layouts().getXMLData(document, source.c_str())) {
            collectCallbacks(document, names);
        }
        return names;
    }
};

TEST_F(LayoutCheck, EveryLayoutBuildsWithoutComplaint) {
    for (const auto& entry : fs::recursive_directory_iterator(kPackage + "ui/config")) {
        if (!entry.is_regular_file() || kNoLayouts.contains(entry.path().filename())) continue;
        // Cleared before each build, so that the lines found afterwards belong to this layout.
        log().clear();
        const std::string path = entry.path().string().substr(kPackage.size());
        EXPECT_TRUE(buildSource(path)) << path;
        for (const std::string& line : log())
            if (!tellsOfMissingControl(line)) ADD_FAILURE() << path << ": " << line;
        screen->removeAllChildren();
    }
}

TEST_F(LayoutCheck, EveryLayoutHasWhatItsCodeAsksFor) {
    for (const LayoutNeeds* asking : LayoutNeeds::all()) {
        const std::string& source = asking->source();
        if (source.empty()) continue; // a test's own
        Node* built = buildSource(source);
        ASSERT_TRUE(built) << source;
        const std::set<std::string> names = callbacksOf(source);
        // The needs of the base classes apply to the same layout, so the whole chain is checked
        // against it.
        for (const LayoutNeeds* needs = asking; needs; needs = needs->base()) {
            for (const LayoutNeeds::Part& part : needs->parts())
                EXPECT_TRUE(part.fits(NodeUtil::getDeepChildByTag(built, part.tag)))
                    << source << " lacks the part " << part.tag << ", or it is of another kind";
            for (const LayoutNeeds::Named& callback : needs->callbacks())
                EXPECT_TRUE(names.contains(callback.name))
                    << source << " never calls " << callback.name;
        }
        screen->removeAllChildren();
    }
}

} // namespace
