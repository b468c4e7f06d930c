/*
 * Turns layout XML into trees of nodes. The first request for the shared manager registers the
 * loaders and reads the scene paths, the templates and the data lists. To build a layer or a
 * control, the manager looks up the loader of its type, lets it place or make the node, and then
 * walks the child elements, which go through the same steps, so the work recurses down the tree.
 * Templates are plain pointers into parsed documents that the manager keeps, so both have to be
 * replaced together.
 */
#include "Classes/UI/Controller/ui_xml_mgr.h"

#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/loaders.h"
#include "Classes/UI/Controller/xml_loader.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using pane::Node;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

// Null before the first use and again after purgeData(); the next request then builds a new
// manager.
static UIXMLMgr* g_manager;

UIXMLMgr* UIXMLMgr::sharedUIXMLMgr() {
    if (!g_manager) {
        // Assigned before the loading steps, so that a nested request during them would get this
        // object and not start a second one. Their results are ignored: a file that can't be read
        // only leaves its entries out.
        g_manager = new UIXMLMgr;
        g_manager->registAllXmlLoader();
        g_manager->loadSceneXmlPath();
        g_manager->loadCommonXmlData();
        g_manager->loadUIDataXml();
    }
    return g_manager;
}

void UIXMLMgr::purgeData() {
    // Deleting null does nothing, so this may run twice or before the first use. Template pointers
    // obtained earlier are invalid afterwards.
    delete g_manager;
    g_manager = nullptr;
}

void UIXMLMgr::registAllXmlLoader() {
    registerBasicLoaders(*this);
    registerTextLoaders(*this);
    registerButtonLoaders(*this);
    registerControlLoaders(*this);
    registerGameLoaders(*this);
}

// Files

bool UIXMLMgr::getXMLData(XmlParse& document, const char* path) {
    if (!path) return false;
    if (LoadXmlFromFile(document, path, false, true)) return true;
    PYX::Log("UIXMLMgr::getXMLData(%s) failed to serialize xml file", path);
    return false;
}

bool UIXMLMgr::getSceneXMLByTag(XmlParse& document, int sceneTag) {
    const auto found = scenePaths_.find(sceneTag);
    if (found != scenePaths_.end()) return getXMLData(document, found->second);
    PYX::Log("Scene::getSceneXMLByTag(%d) failed to find file path of scene xml", sceneTag);
    return false;
}

bool UIXMLMgr::loadSceneXmlPath() {
    constexpr const char* kPath = "ui/config/scene_path_config.xml";
    XmlParse document;
    if (!LoadXmlFromFile(document, kPath, false, true)) {
        PYX::Log("UIXMLMgr::loadSceneXmlPath(%s) failed to load xml file of scene path", kPath);
        return false;
    }
    int cursor = 0;
    while (const XmlNode* scene = document.FindNextNode(cursor, "scene")) {
        for (const char* needed : {"t", "path"}) {
            // A scene without one of the two attributes ends the load; the scenes before it stay
            // registered.
            if (!scene->FindAttribValue(needed).IsEmpty()) continue;
            PYX::Log("UIXMLMgr::loadSceneXmlPath failed : no '%s' in a scene", needed);
            return false;
        }
        // atoi() gives 0 for text that is no number, so such a scene would be stored under tag 0.
        scenePaths_[atoi(scene->FindAttribValue("t"))] = scene->FindAttribValue("path");
    }
    return true;
}

bool UIXMLMgr::loadCommonXmlData() {
    // The templates point into the documents, so both are emptied before anything is read.
    commons_.clear();
    commonDocuments_.clear();
    if (!loadCommonFile("ui/config/ui_config_common.xml")) return false;
    bool complete = true;
    int cursor = 0;
    // Each load appends to commonDocuments_ while this loop still reads its first entry. That
    // works because a std::list never moves its elements; a vector could. The &= still calls the
    // load after an earlier failure, so one bad file doesn't keep the others out.
    while (const XmlNode* file = commonDocuments_.front().FindNextNode(cursor, "file"))
        complete &= loadCommonFile(file->FindAttribValue("path"));
    return complete;
}

bool UIXMLMgr::loadCommonFile(const XString& path) {
    // Parsed in its final place in the list, since commons_ keeps pointers to its elements. A
    // local document would be gone after the return.
    XmlParse& document = commonDocuments_.emplace_back();
    if (!LoadXmlFromFile(document, path, false, true)) {
        PYX::Log("UIXMLMgr::loadCommonXmlData(%s) failed to load xml file of path", path.c_str());
        return false;
    }
    int cursor = 0;
    while (const XmlNode* child = document.FindNextNode(cursor, "child")) {
        const XString name = child->FindAttribValue("name");
        if (name.IsEmpty()) {
            PYX::Log("UIXMLMgr::loadCommonXmlData failed : no 'name' in a child");
            return false;
        }
        // `second` is true for a new name. For a known name the later template wins, and only then
        // is the message below reached.
        if (commons_.insert_or_assign(name, child).second) continue;
        PYX::Log("UIXMLMgr::loadCommonXmlData(%s) : a second template [%s] replaces the first",
                 path.c_str(), name.c_str());
    }
    return true;
}

bool UIXMLMgr::loadUIDataXml() {
    constexpr const char* kPath = "ui/config/ui_data.xml";
    XmlParse document;
    if (!LoadXmlFromFile(document, kPath, false, true)) {
        PYX::Log("UIXMLMgr::loadUIDataXml(%s) failed to load xml file of path", kPath);
        return false;
    }
    static constexpr std::pair<const char*, std::vector<XString> UIXMLMgr::*> kLists[] = {
        {"IconPath", &UIXMLMgr::IconPath},
        {"ImgPath", &UIXMLMgr::ImgPath},
        {"PathFormat", &UIXMLMgr::PathFormat},
        {"HomeFuncOpen", &UIXMLMgr::HomeFuncOpen},
    };
    for (const auto& [name, member] : kLists) {
        std::vector<XString>& list = this->*member;
        // Emptied here and not before the file was read: a failed load keeps the old lists, while
        // a missing element leaves its list empty.
        list.clear();
        if (const XmlNode* node = document.FindFirstNode(name))
            _pyxSplitStringA(node->get_Text(), ",;\r\n\t\b ", list, true);
    }
    return true;
}

// Types and templates

bool UIXMLMgr::registXmlLoader(const XString& type, CXmlLoader* loader) {
    if (!loader) return false;
    // A later loader for the same type takes the place of the earlier one.
    loaders_[type] = loader;
    return true;
}

CXmlLoader* UIXMLMgr::getXmlLoader(const XString& type) const {
    const auto found = loaders_.find(type);
    return found == loaders_.end() ? nullptr : found->second.get();
}

const XmlNode* UIXMLMgr::getCommonData(const XString& name) const {
    const auto found = commons_.find(name);
    return found == commons_.end() ? nullptr : found->second;
}

// Goes from the template's name to its element, from there to its `ctype`, and then to the loader
// of that type. An empty name gives null without a message, because createLayer() also asks for
// layouts that name no template.
CXmlLoader* UIXMLMgr::getXmlLoaderByCommonCtlName(const XString& name) const {
    if (name.IsEmpty()) return nullptr;
    const XmlNode* common = getCommonData(name);
    if (!common) {
        PYX::Log("getXmlLoaderByCommonCtlName faild: cannot find xml of common type [%s]",
                 name.c_str());
        return nullptr;
    }
    const XString type = common->FindAttribValue("ctype");
    if (type.IsEmpty()) {
        PYX::Log("getXmlLoaderByCommonCtlName faild: no data of ctype in common data named[%s]",
                 name.c_str());
        return nullptr;
    }
    CXmlLoader* loader = getXmlLoader(type);
    if (!loader)
        PYX::Log("getXmlLoaderByCommonCtlName faild: cannot find xmlloader for this type [%s]",
                 type.c_str());
    return loader;
}

// Building

Node* UIXMLMgr::finish(Node* node, CXmlLoader& loader, const LayoutElement& element) {
    // Lets callers pass on the result of a loader unchecked.
    if (!node) return nullptr;
    // The template's children come first, then the element's own. Results are ignored here, so a
    // control stays even if its children are incomplete; createLayer() is stricter.
    if (!loader.isCreateChildBySelf()) {
        if (element.common()) createChildFromXml(node, element.common());
        createChildFromXml(node, element.own());
    }
    // Runs after the children exist, so that the loader can work with them. If it returns false,
    // the control is taken out of its parent again.
    const bool complete = loader.onAfterChildPrepared(node, element);
    LayoutAudit::built(*element.own());
    if (complete) return node;
    node->removeFromParent();
    return nullptr;
}

bool UIXMLMgr::createChildFromXml(Node* parent, const XmlNode* element) {
    // building_ is the stack of elements under construction. If template A holds B and B holds A,
    // the inner A is found here and gets no children from the template, which ends the recursion.
    // The result is true so that its siblings are still built.
    if (std::find(building_.begin(), building_.end(), element) != building_.end()) {
        PYX::Log("createChildFromXml: template [%s] contains itself, skipped",
                 element->FindAttribValue("name").c_str());
        return true;
    }
    building_.push_back(element);
    // The result is kept until the stack is popped, so that a failure doesn't leave the element on
    // it.
    const bool complete = createChildren(parent, element);
    building_.pop_back();
    return complete;
}

/** How far a child moves up on tablets. There, the contents of a layout with `spread` use more of
 *  the height: what stands above or below its middle moves away from it. */
static float spreadOf(const LayoutElement& layout, const Node& parent, const LayoutElement& child) {
    constexpr float kDesignHeight = 720;
    const auto share = layout.number("spread");
    const std::vector<float> place = child.numbers("position");
    // Only a position of six numbers that starts with 4 to 6 is measured from the middle; other
    // children stay where they are.
    const bool fromMiddle = place.size() == 6 && place[0] >= 4 && place[0] <= 6;
    if (!share || !fromMiddle || child.integer("pos_ref_node")) return 0;
    // With a spread of 0.5, 180 spare points and place[3] = 72, the child moves up by 0.5 * 180 *
    // 72 / 720 = 9. With -72 it moves down by 9, and with 0 it stays.
    return *share * spareHeight(parent.worldTransform().a) * place[3] / kDesignHeight;
}

static Node* loadChild(Node& parent, const LayoutElement& layout, CXmlLoader& loader,
                       const LayoutElement& child) {
    const float up = spreadOf(layout, parent, child);
    if (up == 0) return loader.loadNodeFromXml(&parent, child);
    // A copy of the list from before the load. Comparing with it finds all nodes that the loader
    // added, not just the one it returns.
    const std::vector<Node*> others = parent.children();
    Node* loaded = loader.loadNodeFromXml(&parent, child);
    for (Node* made : parent.children()) // a list also makes its dots
        if (std::ranges::find(others, made) == others.end())
            made->setPosition(made->position() + pane::Vec2{0, up});
    return loaded;
}

bool UIXMLMgr::createChildren(Node* parent, const XmlNode* element) {
    int cursor = 0;
    while (const XmlNode* child = element->FindNextNode(cursor, "child")) {
        const XString type = child->FindAttribValue("ctype");
        const XString common = child->FindAttribValue("common_type");
        // `ctype` goes first: an element that has both attributes is built without its template.
        if (!type.IsEmpty()) {
            CXmlLoader* loader = getXmlLoader(type);
            if (!loader) {
                PYX::Log("read xml faild: cannot find xmlloader for this type [%s]", type.c_str());
                // Also ends the loop, so later siblings are not built. Directly below a layer this
                // makes createLayer() drop the layer; deeper down, finish() ignores it.
                return false;
            }
            // A null result is not checked: a control that was dropped doesn't stop its siblings.
            finish(loadChild(*parent, element, *loader, child), *loader, child);
        } else if (common.IsEmpty()) {
            PYX::Log("read xml faild: no data of ctype or custom_type");
        } else if (CXmlLoader* loader = getXmlLoaderByCommonCtlName(common)) {
            const LayoutElement both(child, getCommonData(common));
            finish(loadChild(*parent, element, *loader, both), *loader, both);
        } else {
            PYX::Log("read xml faild: getXmlLoaderByCommonCtlName faild by name[%s]",
                     common.c_str());
        }
    }
    return true;
}

Node* UIXMLMgr::createLayer(Maker make, const char* path, Node* parent) {
    XmlParse document;
    if (!getXMLData(document, path)) return nullptr;
    const XString commonName = document.FindAttribValue("common_type");
    CXmlLoader* loader = getXmlLoaderByCommonCtlName(commonName);
    // A template without a usable loader is left out altogether, and the layout is built as a
    // plain "layer".
    const XmlNode* common = loader ? getCommonData(commonName) : nullptr;
    if (!loader) loader = getXmlLoader("layer");
    // Refers to the local document, so it is of use only during this call.
    const LayoutElement root(&document, common);
    Node* layer = loader ? CXmlLoader::placeNode(make(), parent, *loader, root) : nullptr;
    if (!layer) {
        PYX::Log("CommonLayer createWithXmlByPath faild: loadNodeFromXml");
        return nullptr;
    }
    const auto giveUp = [layer] {
        layer->removeFromParent(); // an incomplete dialog is removed
        return nullptr;
    };
    // The same order as in finish(), template first, but here an unknown type among the direct
    // children costs the whole layer.
    if (common && !createChildFromXml(layer, common)) {
        PYX::Log("CommonLayer createWithXmlByPath faild: cannot create child from commonctl[%s]",
                 commonName.c_str());
        return giveUp();
    }
    if (!createChildFromXml(layer, &document)) {
        PYX::Log("CommonLayer createWithXmlByPath faild: cannot create child from xml[%s]", path);
        return giveUp();
    }
    // Colour and opacity of a dialog are applied only when its template contains them.
    const bool complete = loader->onAfterChildPrepared(layer, common);
    LayoutAudit::built(document);
    return complete ? layer : giveUp();
}

Node* UIXMLMgr::createCommon(Maker make, const char* name, Node* parent) {
    CXmlLoader* loader = getXmlLoaderByCommonCtlName(name);
    if (!loader) {
        PYX::Log("createNodeFromCommonCtlName faild: getXmlLoaderByCommonCtlName faild by name[%s]",
                 name);
        return nullptr;
    }
    // Not null here, because the loader above was found through this very template.
    const LayoutElement element = getCommonData(name);
    // With `make`, the caller chooses the class and the loader's type only places the node;
    // without it, the loader creates the node itself. finish() accepts null from either.
    return finish(make ? CXmlLoader::placeNode(make(), parent, *loader, element)
                       : loader->loadNodeFromXml(parent, element),
                  *loader, element);
}

} // namespace Hollowmere
