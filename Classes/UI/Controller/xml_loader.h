#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/layout_element.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_tag.h"
#include "engine/node.h"

namespace Hollowmere {

/** Makes the controls of one type name from layout elements. It has no state.
 *
 *  A control is built in this order: construction, `initFromXml`, into its parent,
 *  `setDataFromXml`, its children, `onAfterChildPrepared`. */
class CXmlLoader : public pane::Object {
public:
    virtual pane::Node* loadNodeFromXml(pane::Node* parent, const LayoutElement& element);
    /** Only creates the control: the caller adds it to a parent and then sets its data. */
    virtual pane::Node* createNodeFromXml(const LayoutElement& element);
    virtual bool setDataFromXml(pane::Node* node, const LayoutElement& element) { return true; }
    /** Returns false to drop the control. */
    virtual bool initFromXml(pane::Node* node, const LayoutElement& element) { return true; }
    virtual bool isCreateChildBySelf() { return false; }
    /** Returns false to remove the control from its parent. */
    virtual bool onAfterChildPrepared(pane::Node* node, const LayoutElement& element);

    /** Initialises and autoreleases a new control; null when it was dropped. */
    static pane::Node* initNode(pane::Node* made, CXmlLoader& loader, const LayoutElement& element);
    /** The same; also adds the control to its parent, if there is one, and sets its data. */
    static pane::Node* placeNode(pane::Node* made, pane::Node* parent, CXmlLoader& loader,
                                 const LayoutElement& element);
    template <class T>
    static T* createTypeNodeByXmlLoader(pane::Node* parent, CXmlLoader* loader,
                                        const LayoutElement& element) {
        if (!loader || !element) return nullptr;
        return static_cast<T*>(placeNode(new T, parent, *loader, element));
    }
    /** The callback that the attribute names, from the nearest ancestor that knows it; if none
     *  does, logs that and returns an empty one. A menu item also gets its click sound. */
    static SelectorObject getCallBackFunc(const char* attribute, const LayoutElement& element,
                                          pane::Node* node);
    /** The callback of the nearest ancestor that knows the name; empty when there is none. */
    static SelectorObject findCallback(const char* name, pane::Node* node);

protected:
    static bool wrongKind();
};

/** The loader of control class T. It can be used unchanged for controls without attributes of their
 *  own; other loaders override the steps below, which follow the common ones. */
template <class T>
class CTypeXmlLoader : public CXmlLoader {
public:
    pane::Node* loadNodeFromXml(pane::Node* parent, const LayoutElement& element) override {
        return createTypeNodeByXmlLoader<T>(parent, this, element);
    }
    pane::Node* createNodeFromXml(const LayoutElement& element) override {
        return element ? initNode(new T, *this, element) : nullptr;
    }
    bool initFromXml(pane::Node* node, const LayoutElement& element) final;
    bool setDataFromXml(pane::Node* node, const LayoutElement& element) final;
    bool onAfterChildPrepared(pane::Node* node, const LayoutElement& element) final;

protected:
    /** The tag and the order are already set. */
    virtual bool init(T& control, const LayoutElement& element) { return true; }
    /** Sets the attributes that all nodes have. */
    virtual void setCommonData(T& control, const LayoutElement& element);
    /** The parent, size and position are already set. */
    virtual void setData(T& control, const LayoutElement& element) {}
    virtual void setBackground(T& control, const LayoutElement& element);
    virtual bool afterChildren(T& control, const LayoutElement& element) { return true; }
};

/** For controls that need a parent while they are built. */
template <class T>
class ParentedXmlLoader : public CTypeXmlLoader<T> {
public:
    pane::Node* createNodeFromXml(const LayoutElement& element) override {
        return CXmlLoader::createNodeFromXml(element);
    }
};

} // namespace Hollowmere

#include "Classes/UI/Controller/xml_loader.inl"
