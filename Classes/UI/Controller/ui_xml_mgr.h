#pragma once

#include "Classes/UI/Controller/layout_element.h"
#include "Classes/UI/Controller/node_util.h"
#include "engine/object.h"

#include <list>
#include <map>
#include <vector>

class UITagProtocol;

namespace Hollowmere {

class CXmlLoader;

/** Builds scenes, dialogs and controls from layout files.
 *
 *  An element gives its type (`ctype`), or a template (`common_type`) that has one. A control that
 *  can't be built is logged and left out. For the engine's thread only. */
class UIXMLMgr {
public:
    using XmlNode = pyx_singlebyte::XmlNode;
    using XmlParse = pyx_singlebyte::XmlParse;
    using XString = pyx_singlebyte::XString;

    static UIXMLMgr* sharedUIXMLMgr();
    static void purgeData();
    UIXMLMgr(const UIXMLMgr&) = delete;
    UIXMLMgr& operator=(const UIXMLMgr&) = delete;

    /** Creates a T, a subclass of CommonLayer, from a layout file. */
    template <class T>
    T* createLayerWithXmlByPath(const char* path, pane::Node* parent) {
        return static_cast<T*>(createLayer([]() -> pane::Node* { return new T; }, path, parent));
    }
    /** Creates a T from a common template alone, for example the cell of a list. */
    template <class T>
    T* createNodeFromCommonCtlName(const char* name, pane::Node* parent) {
        return static_cast<T*>(createCommon([]() -> pane::Node* { return new T; }, name, parent));
    }
    /** The same with the class of the template's type. */
    pane::Node* createCommonCtrlByName(const char* name, pane::Node* parent) {
        return createCommon(nullptr, name, parent);
    }
    bool createChildFromXml(pane::Node* parent, const XmlNode* element);
    /** The last steps for a control in its place: its children, and the calls after them. Null when
     *  the control was dropped or was null. */
    pane::Node* finish(pane::Node* node, CXmlLoader& loader, const LayoutElement& element);

    bool getXMLData(XmlParse& document, const char* path);
    bool getSceneXMLByTag(XmlParse& document, int sceneTag);

    // These may be called again after the files were updated.
    bool loadSceneXmlPath();
    bool loadCommonXmlData();
    bool loadUIDataXml();

    /** Retains the loader. */
    bool registXmlLoader(const XString& type, CXmlLoader* loader);
    CXmlLoader* getXmlLoader(const XString& type) const;
    /** A template; valid until the templates are loaded again. */
    const XmlNode* getCommonData(const XString& name) const;
    CXmlLoader* getXmlLoaderByCommonCtlName(const XString& name) const;

    /** The node that an attribute refers to: from 1 on a sibling by its tag, otherwise an anchor
     *  frame. Without the attribute: the parent, or the screen. */
    static pane::Node* referenceNode(const pane::Node& node, const LayoutElement& element,
                                     const char* name);
    /** The height that an attribute gives to a node on tablets: a share of what they show beyond
     *  the design. */
    static float spareHeight(const pane::Node& node, const LayoutElement& element,
                             const char* name);

    // Steps that all loaders share
    static void initCommonDataFromXml(UITagProtocol& control, const LayoutElement& element);
    static void setCommonDataFromXml(pane::Node& node, const LayoutElement& element);
    static bool setSizeFromXml(pane::Node& node, const LayoutElement& element);
    static bool setScaleFromXml(pane::Node& node, const LayoutElement& element);
    static bool setPosFromXml(pane::Node& node, const LayoutElement& element);
    static void setTouchFlagsFromString(pane::Node& node, const XString& words);
    static bool setActionFromString(pane::Node* node, const XString& script);
    static void setRGBAProtocolFromXml(pane::Node& node, const LayoutElement& element);
    static void createBgImage(pane::Node& node, const LayoutElement& element,
                              int z = NodeUtil::kBackgroundZ, int tag = NodeUtil::kBackgroundTag);
    static bool parseRectData(const char* text, pane::Rect& out);

    // Lists of ui_data.xml, accessed by index
    std::vector<XString> IconPath;
    std::vector<XString> ImgPath;
    std::vector<XString> PathFormat;
    std::vector<XString> HomeFuncOpen;

private:
    using Maker = pane::Node* (*)();

    UIXMLMgr() = default;
    ~UIXMLMgr() = default;
    void registAllXmlLoader();
    bool loadCommonFile(const XString& path);
    pane::Node* createLayer(Maker make, const char* path, pane::Node* parent);
    pane::Node* createCommon(Maker make, const char* name, pane::Node* parent);
    bool createChildren(pane::Node* parent, const XmlNode* element);

    std::map<XString, pane::Own<CXmlLoader>> loaders_;
    std::map<int, XString> scenePaths_;
    std::list<XmlParse> commonDocuments_;
    std::map<XString, const XmlNode*> commons_; // elements of the documents
    std::vector<const XmlNode*> building_;      // elements whose children are being built
};

/** Creates a T from the source in its kNeeds: a layout file or a common template. */
template <class T>
T* makeFromLayout(pane::Node* parent) {
    UIXMLMgr& layouts = *UIXMLMgr::sharedUIXMLMgr();
    const auto& source = T::kNeeds.source();
    return source.ends_with(".xml")
               ? layouts.createLayerWithXmlByPath<T>(source.c_str(), parent)
               : layouts.createNodeFromCommonCtlName<T>(source.c_str(), parent);
}

/** Releases everything that the layouts keep until the end of the program. */
class UIMgr {
public:
    static void endGame();
};

} // namespace Hollowmere
