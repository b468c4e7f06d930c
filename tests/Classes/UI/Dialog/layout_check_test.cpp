/*
 * Builds the layouts of the package without their real dialogs and checks them as a whole.
 * LayoutCheck collects the names of the templates and the layout files; buildSource turns either
 * kind into nodes on the screen, with AnsweringLayer accepting whatever callback is named. The
 * first tests compare the layouts with the parts and callbacks that dialog classes declare in
 * LayoutNeeds. LayoutOn repeats the geometric checks for several screen sizes. A new layout file
 * is picked up by itself, as the folder is searched at run time.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "engine/sprite.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <set>

using namespace Hollowmere;
namespace fs = std::filesystem;
using pane::Node;
using pane::Rect;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

namespace {

// Layouts name each other relative to this folder. Paths found on disk are cut by its length, to
// compare equal with such names.
const std::string kPackage = "package/assets/";

/** Replaces the dialog class of any layout. */
class AnsweringLayer : public CommonLayer {
public:
    // Any name gets the same callback, so a layout builds whatever its buttons ask for. Whether
    // the real class knows the name is checked separately, by comparing with LayoutNeeds.
    MenuCallback getMenuSelectorFunc(const char*) override {
        return static_cast<MenuCallback>(&AnsweringLayer::onAnything);
    }
    void onAnything(pane::Object*) {}
};

// Holds what is common to the tests: the list of templates, the files that are no layouts, and the
// helpers that build a source or gather its callbacks. A source is either the path of an XML file
// or the name of a template.
class LayoutCheck : public DialogStage {
protected:
    LayoutCheck() { readTemplates("ui/config/ui_config_common.xml"); }

    // Classes that exist only in tests also register their needs. They are recognised by an empty
    // source or by this prefix and have no layout in the package.
    static bool isOfATest(const std::string& source) {
        return source.empty() || source.starts_with("test_");
    }
    static bool isFile(const std::string& source) { return source.ends_with(".xml"); }

    /** The names of the templates, and the files that have no layout of their own. */
    void readTemplates(const std::string& path) {
        // Adds the templates of this file and then follows its file elements, so one call with the
        // common file reaches the nested ones. Each visited file goes into notLayouts.
        XmlParse document;
        ASSERT_TRUE(layouts().getXMLData(document, path.c_str()));
        notLayouts.insert(path);
        int cursor = 0;
        while (const XmlNode* element = document.FindNextNode(cursor, "child"))
            templates.push_back(element->FindAttribValue("name").c_str());
        // FindNextNode moves the cursor on, so the search for another kind of element has to begin
        // at 0 again.
        cursor = 0;
        while (const XmlNode* file = document.FindNextNode(cursor, "file"))
            readTemplates(file->FindAttribValue("path").c_str());
    }
    // Relies on the constructor having filled notLayouts; before that, the files with templates
    // would be returned as layouts, too.
    std::vector<std::string> layoutFiles() {
        std::vector<std::string> files;
        for (const auto& entry : fs::recursive_directory_iterator(kPackage + "ui/config")) {
            const std::string path = entry.path().string().substr(kPackage.size());
            if (entry.is_regular_file() && !notLayouts.contains(path)) files.push_back(path);
        }
        return files;
    }

    // Replaces what the screen showed before, so pointers from an earlier build must not be used
    // after the next one. A template can't stand alone and gets a dialog of the screen's size
    // around it. The result is null if the source can't be built.
    Node* buildSource(const std::string& source) {
        screen->removeAllChildren();
        if (isFile(source))
            return layouts().createLayerWithXmlByPath<AnsweringLayer>(source.c_str(), screen);
        auto* dialog = pane::pooled<AnsweringLayer>();
        dialog->setContentSize(screen->contentSize());
        screen->addChild(dialog);
        return layouts().createCommonCtrlByName(source.c_str(), dialog);
    }

    /** The names of the callbacks that the dialog must provide for an element and for the templates
     *  that it uses. */
    void collectCallbacks(const XmlNode& element, std::set<std::string>& names) {
        if (const std::string own = element.FindAttribValue("callback").c_str(); !own.empty())
            names.insert(own);
        const std::string common = element.FindAttribValue("common_type").c_str();
        // An element with a ctype of its own doesn't count as a use of a template, so common_type
        // is followed only without one.
        if (element.FindAttribValue("ctype").IsEmpty())
            if (const XmlNode* base = layouts().getCommonData(common.c_str())) {
                // Collects into a separate set, because only the names from the template may be
                // dropped when its class answers them. If a template asks for A and B and its
                // class answers A, the dialog still has to provide B. Names gathered earlier stay
                // untouched.
                std::set<std::string> left;
                collectCallbacks(*base, left);
                for (const std::string& name : left)
                    if (!answers(common, name)) names.insert(name);
            }
        int cursor = 0;
        while (const XmlNode* child = element.FindNextNode(cursor, "child"))
            collectCallbacks(*child, names);
    }
    // For a template this gives the names in its own definition, including those that its class
    // answers itself. An unknown source gives an empty set, not a failure.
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
    static bool answers(const std::string& source, const std::string& callback) {
        // Several classes can declare the same source; one that knows the callback is enough.
        for (const LayoutNeeds* needs : LayoutNeeds::all())
            if (needs->source() == source && needs->callback(callback.c_str())) return true;
        return false;
    }

    std::vector<std::string> templates;
    // Two XML files in the same folder that are skipped from the start; readTemplates adds the
    // rest.
    std::set<std::string> notLayouts = {"ui/config/ui_data.xml", "ui/config/scene_path_config.xml"};
};

TEST_F(LayoutCheck, EveryLayoutBuildsWithoutComplaint) {
    std::vector<std::string> sources = layoutFiles();
    sources.insert(sources.end(), templates.begin(), templates.end());
    for (const std::string& source : sources) {
        // The log and the audit begin anew for each source, so that every complaint can be
        // reported with the layout that caused it.
        log().clear();
        LayoutAudit audit;
        // A build that fails silently is a failure of its own. If the log has lines, the loop
        // after this one reports them instead.
        if (!buildSource(source) && log().empty()) ADD_FAILURE() << source;
        for (const std::string& line : log()) ADD_FAILURE() << source << ": " << line;
        for (const std::string& attribute : audit.unread)
            // A button without a callback plays no sound. Templates are exempt, because the layout
            // that uses one may add the callback.
            if (isFile(source) || !attribute.starts_with("ClickSound"))
                ADD_FAILURE() << source << ": nobody reads " << attribute;
    }
}

/** A dialog also provides the callbacks of the cells in its lists. */
TEST_F(LayoutCheck, EveryLayoutHasThePartsAndCallbacksOfItsClass) {
    std::set<std::string> ofCells;
    // Gathered before the main loop, as a dialog's callback may be named only in the template of a
    // cell and nowhere in the dialog's own file.
    for (const std::string& cell : templates) ofCells.merge(callbacksOf(cell));
    for (const LayoutNeeds* asking : LayoutNeeds::all()) {
        const std::string& source = asking->source();
        if (isOfATest(source)) continue;
        Node* built = buildSource(source);
        ASSERT_TRUE(built) << source;
        const std::set<std::string> names = callbacksOf(source);
        // Climbs from the class to its bases. What a base class needs must be present in the
        // layout of the derived one, so each step is checked against the same built nodes and
        // names.
        for (const LayoutNeeds* needs = asking; needs; needs = needs->base()) {
            for (const LayoutNeeds::Part& part : needs->parts())
                EXPECT_TRUE(part.fits(NodeUtil::getDeepChildByTag(built, part.tag)))
                    << source << " lacks the part " << part.tag << ", or it is of another kind";
            // A file may leave a callback to a cell. A template has to name it itself.
            for (const LayoutNeeds::Named& callback : needs->callbacks())
                EXPECT_TRUE(names.contains(callback.name) ||
                            (isFile(source) && ofCells.contains(callback.name)))
                    << source << " never calls " << callback.name;
        }
    }
}

/** A cell may use callbacks of the dialog around its list, which can be any dialog. */
TEST_F(LayoutCheck, EveryCallbackOfALayoutExists) {
    const auto anyDialogAnswers = [](const std::string& callback) {
        for (const LayoutNeeds* needs : LayoutNeeds::all())
            if (isFile(needs->source()) && needs->callback(callback.c_str())) return true;
        return false;
    };
    std::set<std::string> sources;
    // The set removes repetitions, as several classes may share a layout.
    for (const LayoutNeeds* needs : LayoutNeeds::all()) sources.insert(needs->source());
    for (const std::string& source : sources)
        for (const std::string& callback : callbacksOf(source))
            EXPECT_TRUE(answers(source, callback) ||
                        (!isFile(source) && anyDialogAnswers(callback)))
                << "nobody answers " << callback << " of " << source;
}

/** A menu takes every touch in its area, also where its own buttons are hidden. */
TEST_F(LayoutCheck, NoButtonLiesBelowAnEmptyPartOfAMenu) {
    for (const std::string& path : layoutFiles()) {
        Node* dialog = buildSource(path);
        if (!dialog) continue;
        // The lambda receives itself as an argument in order to call itself for the children,
        // since a lambda can't name itself.
        const auto check = [&](Node& node, auto&& self) -> void {
            const bool visible = node.visible();
            // A hidden node is shown only while it and its children are checked. Its siblings keep
            // their own state, so pages that take turns in one place don't count as covering each
            // other.
            node.setVisible(true); // its page may be shown later
            if (dynamic_cast<pane::MenuItem*>(&node)) {
                const pane::Size size = node.contentSize();
                const pane::Vec2 middle = node.toWorld({size.width / 2, size.height / 2});
                // Asks the screen who would take a touch in the middle of the button. Only a
                // foreign menu is a fault: the button's own parent is a menu as well, and other
                // kinds of nodes are not judged here.
                const Node* taker = screen->qkGetChildNodeFromPoint(screen->toLocal(middle),
                                                                    kTouchClick | kTouchChildren);
                if (dynamic_cast<const pane::Menu*>(taker) && taker != node.parent())
                    ADD_FAILURE() << path << ": the button " << node.tag();
            }
            for (size_t i = 0; i < node.children().size(); ++i) self(*node.children()[i], self);
            node.setVisible(visible);
        };
        check(*dialog, check);
    }
}

/** A screen size, and the layout faults found at that size. */
struct Frame {
    int width, height;
    pane::Resolution policy;
    // GoogleTest builds the names of the tests from this text, such as 1280x720. It may contain
    // only letters, digits and underscores.
    friend void PrintTo(const Frame& frame, std::ostream* out) {
        *out << frame.width << 'x' << frame.height;
    }
};

// Runs the geometric checks once for each Frame. The layouts are built after the constructor has
// set the screen, so they are arranged for that size.
class LayoutOn : public LayoutCheck, public testing::WithParamInterface<Frame> {
protected:
    LayoutOn() {
        const auto& [width, height, policy] = GetParam();
        pane::Loop& loop = pane::Loop::shared();
        loop.view().setFrameSize({float(width), float(height)});
        loop.view().setDesign({1280, 720}, policy);
        buildAnchorFrames();
        // Read last, because the visible area follows from the frame, the design and the policy
        // set before.
        shown = {loop.visibleOrigin(), loop.visibleSize()};
    }

    void complain(const Node& node, const std::string& what) {
        const auto* button = dynamic_cast<const CMenuTTFLabel*>(&node);
        const auto* label = dynamic_cast<const pane::Label*>(
            button ? const_cast<CMenuTTFLabel*>(button)->label() : &node);
        ADD_FAILURE() << layout << ": the node " << node.tag() << (label ? " " + label->text() : "")
                      << ' ' << what;
    }
    /** Whether a touch reaches the node: it must lie within all its ancestors, and they must pass
     *  touches on. */
    static bool isReached(const Node& node) {
        // Follows a touch in the middle of the node. The loop ends before the root, which has no
        // parent to convert the point for. Each ancestor below it must be reachable, pass touches
        // to children and contain the point; the node itself only has to be reachable.
        const pane::Size size = node.contentSize();
        const pane::Vec2 middle = node.toWorld({size.width / 2, size.height / 2});
        for (const Node* outer = node.parent(); outer->parent(); outer = outer->parent())
            if (!(outer->touchFlags() & kTouchReachable) ||
                !(outer->touchFlags() & kTouchChildren) ||
                !outer->boundingBox().contains(outer->parent()->toLocal(middle)))
                return false;
        return node.touchFlags() & kTouchReachable;
    }

    // Walks down the visible nodes; a hidden one is left out with all its children. Only controls
    // and labels must lie inside the screen, as decorations may reach beyond it.
    void check(Node& node) {
        if (!node.visible()) return;
        const bool pressed = dynamic_cast<pane::MenuItem*>(&node);
        if (pressed || dynamic_cast<CTextField*>(&node) || dynamic_cast<pane::Label*>(&node)) {
            const Rect box = node.worldTransform().apply(Rect({}, node.contentSize()));
            // One unit of tolerance absorbs the rounding from scaling.
            if (box.left() < shown.left() - 1 || box.right() > shown.right() + 1 ||
                box.bottom() < shown.bottom() - 1 || box.top() > shown.top() + 1)
                complain(node, "lies outside");
        }
        const Node* tabBar = dynamic_cast<TabBar*>(node.parent()); // takes the touches of its tabs
        // A tab in a TabBar gets its touches through the bar, so it is the bar that must be
        // reachable.
        if (pressed && !isReached(tabBar ? *tabBar : node)) complain(node, "can't be pressed");
        if (const auto* button = dynamic_cast<CMenuTTFLabel*>(&node);
            button && button->textIsShrunk())
            complain(node, "has a text wider than it");
        // Checks the view itself and stops there. Rows that are scrolled out of sight would
        // otherwise be reported as lying outside.
        if (auto* view = dynamic_cast<pane::ScrollView*>(&node)) {
            if (!isReached(*view) || !(view->touchFlags() & kTouchSlide))
                complain(node, "doesn't slide");
            if (const auto* pages = dynamic_cast<CommonPageScroll*>(view)) {
                // The grid of a page must fit into the view, or the last cells of each page would
                // be cut off.
                const pane::Size grid = pages->gridAttributes.size(), page = pages->viewSize();
                if (grid.width > page.width + 1 || grid.height > page.height + 1)
                    complain(node, "has a grid larger than its page");
            }
            return; // its content may lie outside
        }
        if (dynamic_cast<WheelScroll*>(&node)) return; // the same for a wheel
        for (Node* child : node.children()) check(*child);
    }

    Rect shown;
    // The layout being checked, for the messages of complain. Tests must set it before each check.
    std::string layout;
};

TEST_P(LayoutOn, ControlsAreVisibleAndCanBeTouched) {
    for (const std::string& path : layoutFiles()) {
        layout = path;
        if (Node* dialog = buildSource(path)) check(*dialog);
    }
}

/** Also what lies beyond the design must be painted. */
TEST_P(LayoutOn, BackgroundsFillTheScreen) {
    // The area of the design, which may be smaller than what a wide phone shows.
    const Rect design{{}, pane::Loop::shared().windowSize()};
    int backgrounds = 0;
    for (const std::string& path : layoutFiles()) {
        layout = path;
        const Node* dialog = buildSource(path);
        if (!dialog) continue;
        for (const Node* child : dialog->children()) {
            // Looks only at the sprites directly below the dialog. One that covers the whole
            // design counts as a background and must then cover the visible area, too; smaller
            // pictures are ignored.
            if (!dynamic_cast<const pane::Sprite*>(child)) continue;
            const Rect box = child->worldTransform().apply(Rect({}, child->contentSize()));
            const auto covers = [&](const Rect& area) {
                return box.left() < area.left() + 1 && box.right() > area.right() - 1 &&
                       box.bottom() < area.bottom() + 1 && box.top() > area.top() - 1;
            };
            if (!covers(design)) continue;
            ++backgrounds;
            if (!covers(shown)) complain(*child, "ends within the screen");
        }
    }
    // Guards against an empty success: if no sprite counted as a background any more, the loop
    // would find no fault.
    EXPECT_GT(backgrounds, 20);
}

// The design has the ratio 16:9. The sizes cover the same ratio, the wider 2:1 and 21:9, and the
// narrower 16:10; 4:3 is tested with Fit instead of Fill.
INSTANTIATE_TEST_SUITE_P(Phones, LayoutOn,
                         testing::Values(Frame{1280, 720, pane::Resolution::Fill},
                                         Frame{2160, 1080, pane::Resolution::Fill},
                                         Frame{2520, 1080, pane::Resolution::Fill},
                                         Frame{1280, 800, pane::Resolution::Fill},
                                         Frame{1024, 768, pane::Resolution::Fit}),
                         testing::PrintToStringParamName());

} // namespace
