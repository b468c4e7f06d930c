#pragma once

#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

template <class T>
bool CTypeXmlLoader<T>::initFromXml(pane::Node* node, const LayoutElement& element) {
    T* control = dynamic_cast<T*>(node);
    if (!control) return wrongKind();
    UIXMLMgr::initCommonDataFromXml(*control, element);
    return init(*control, element);
}

template <class T>
bool CTypeXmlLoader<T>::setDataFromXml(pane::Node* node, const LayoutElement& element) {
    T* control = dynamic_cast<T*>(node);
    if (!control) return wrongKind();
    setCommonData(*control, element);
    setData(*control, element);
    setBackground(*control, element);
    return true;
}

template <class T>
bool CTypeXmlLoader<T>::onAfterChildPrepared(pane::Node* node, const LayoutElement& element) {
    T* control = dynamic_cast<T*>(node);
    if (!control) return wrongKind();
    CXmlLoader::onAfterChildPrepared(node, element);
    return afterChildren(*control, element);
}

template <class T>
void CTypeXmlLoader<T>::setCommonData(T& control, const LayoutElement& element) {
    UIXMLMgr::setCommonDataFromXml(control, element);
}

template <class T>
void CTypeXmlLoader<T>::setBackground(T& control, const LayoutElement& element) {
    UIXMLMgr::createBgImage(control, element);
}

} // namespace Hollowmere
