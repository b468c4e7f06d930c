/*
 * Turns layout elements into controls and finds the callbacks that layouts name. placeNode runs
 * initNode first, so a control whose initFromXml fails never reaches a parent; after that it adds
 * the control and sets its data. The load and create functions here only log and answer null, for
 * loaders that do not override them.
 */
#include "Classes/UI/Controller/xml_loader.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "engine/menu.h"
#include "framework/log.h"

namespace Hollowmere {

using pane::Node;

Node* CXmlLoader::loadNodeFromXml(Node*, const LayoutElement&) {
    PYX::Log("Load Xml failed: no use loader for loadNodeFromXml");
    return nullptr;
}

Node* CXmlLoader::createNodeFromXml(const LayoutElement&) {
    PYX::Log("Load Xml failed: no use loader for createNodeFromXml");
    return nullptr;
}

bool CXmlLoader::onAfterChildPrepared(Node* node, const LayoutElement& element) {
    if (!node) return wrongKind();
    UIXMLMgr::setRGBAProtocolFromXml(*node, element);
    const auto* owner = dynamic_cast<LayoutOwner*>(node);
    // Only an owner that declares needs is bound, and not before its children have been built, so
    // that they are there to be found.
    if (owner && owner->needs()) owner->needs()->bind(*node);
    return true;
}

Node* CXmlLoader::initNode(Node* made, CXmlLoader& loader, const LayoutElement& element) {
    if (!loader.initFromXml(made, element)) {
        PYX::Log("read xml failed: createTypeNodeByXmlLoader");
        // The control has not been autoreleased yet, so the reference from its construction is
        // given back here.
        made->release();
        return nullptr;
    }
    made->autorelease();
    return made;
}

Node* CXmlLoader::placeNode(Node* made, Node* parent, CXmlLoader& loader,
                            const LayoutElement& element) {
    Node* node = initNode(made, loader, element);
    if (!node) return nullptr;
    if (parent) {
        auto* tagged = dynamic_cast<UITagProtocol*>(node);
        parent->addChild(node, tagged->getUIZOrder(), tagged->getUITag());
    }
    // By now the control is in its parent, if there is one, so a callback looked up from here can
    // climb through the ancestors.
    loader.setDataFromXml(node, element);
    return node;
}

SelectorObject CXmlLoader::getCallBackFunc(const char* attribute, const LayoutElement& element,
                                           Node* node) {
    if (!element || !attribute || !node) return {};
    const pyx_singlebyte::XString name = element.text(attribute);
    if (name.IsEmpty()) return {};
    const SelectorObject callback = findCallback(name, node);
    if (!callback)
        PYX::Log("nobody answers the callback [%s] of the node [%d]", name.c_str(), node->tag());
    return callback;
}

SelectorObject CXmlLoader::findCallback(const char* name, Node* node) {
    // The search starts at the parent, so a node does not answer its own callback. An ancestor
    // that answers null is passed over for the next one up.
    for (Node* ancestor = node->parent(); ancestor; ancestor = ancestor->parent()) {
        auto* answering = dynamic_cast<CallbackNodeProtocol*>(ancestor);
        const MenuCallback function = answering ? answering->getMenuSelectorFunc(name) : nullptr;
        if (function) return {ancestor, function};
    }
    return {};
}

bool CXmlLoader::wrongKind() {
    PYX::Log("read xml failed: cannot trans to requaired type");
    return false;
}

} // namespace Hollowmere
