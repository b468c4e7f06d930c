#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/layout_element.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_tag.h"
#include "engine/node.h"

namespace Hollowmere {

/** Makes the controls of one type name from layout elements. Holds no data: one serves all.
 *
 * A control is built in this order: construction, `initFromXml`, into its parent, `setDataFromXml`,
 * its children, `onAfterChildPrepared`. */
class CXmlLoader : public pane::Object {
public:
    virtual pane::Node* loadNodeFromXml(pane::Node* parent, const LayoutElement& element);
    /** Only makes it: who gives it a parent sets its data then. */
    virtual pane::Node* createNodeFromXml(const LayoutElement& element);
    virtual bool setDataFromXml(pane::Node* node, const LayoutElement& element) { return true; }
    /** False: the control is given up. */
    virtual bool initFromXml(pane::Node* node, const LayoutElement& element) { return true; }
    virtual bool isCreateChildBySelf() { return false; }
    /** False: the control leaves its parent again. */
    virtual bool onAfterChildPrepared(pane::Node* node, const LayoutElement& element);

    /** Initialises a new control and leaves it to the pool; null when it was given up. */
    static pane::Node* initNode(pane::Node* made, CXmlLoader& loader, const LayoutElement& element);
    /** The same, and gives it its place in the tree, if there is a parent, and its data. */
    static pane::Node* placeNode(pane::Node* made, pane::Node* parent, CXmlLoader& loader,
                                 const LayoutElement& element);
    template <class T>
    static T* createTypeNodeByXmlLoader(pane::Node* parent, CXmlLoader* loader,
                                        const LayoutElement& element) {
        if (!loader || !element) return nullptr;
        return static_cast<T*>(placeNode(new T, parent, *loader, element));
    }
    /** The callback that the attribute names, as the nearest ancestor knows it; empty, and logged,
     *  when none does. A menu item also gets its click sound. */
    static SelectorObject getCallBackFunc(const char* attribute, const LayoutElement& element,
                                          pane::Node* node);
    /** As the nearest ancestor of the node knows it; empty when none does. */
    static SelectorObject findCallback(const char* name, pane::Node* node);

protected:
    static bool wrongKind();
};

/** The loader of control class T. Serves controls without attributes of their own as it is; others
 *  override the steps below, which come after the common ones. */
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
    /** Has its tag and order already. */
    virtual bool init(T& control, const LayoutElement& element) { return true; }
    /** The attributes that all nodes have. */
    virtual void setCommonData(T& control, const LayoutElement& element);
    /** Has its place in the tree, size and position. */
    virtual void setData(T& control, const LayoutElement& element) {}
    virtual void setBackground(T& control, const LayoutElement& element);
    virtual bool afterChildren(T& control, const LayoutElement& element) { return true; }
};

/** For controls that can be built only under a parent. */
template <class T>
class ParentedXmlLoader : public CTypeXmlLoader<T> {
public:
    pane::Node* createNodeFromXml(const LayoutElement& element) override {
        return CXmlLoader::createNodeFromXml(element);
    }
};

} // namespace Hollowmere

#include "Classes/UI/Controller/xml_loader.inl"
