#include "framework/xml_document.h"
#include "framework/xml_syntax.h"

#include <algorithm>

namespace pyx_singlebyte {

namespace {

struct CmpXmlAttributeName {
    bool operator()(const XmlAttrib& a, const XmlAttrib& b) const { return a.name < b.name; }
    bool operator()(const XmlAttrib& a, const char* name) const { return strcmp(a.name, name) < 0; }
};

/** Removes the first part of a slash path and returns it. */
std::string_view NextPart(std::string_view& path) {
    const std::string_view part = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(part.size() + 1, path.size()));
    return part;
}

/** Returns the last part of a slash path and, in `elements`, the parts before it. */
std::string_view LastPart(const char* path, std::string_view& elements) {
    const std::string_view whole = path ? path : "";
    const size_t slash = whole.rfind('/');
    elements = whole.substr(0, slash == whole.npos ? 0 : slash + 1);
    return whole.substr(elements.size());
}

XmlNode* FindChild(const XmlNode& node, std::string_view name) {
    for (const REF<XmlNode>& child : node.get_Children())
        if (child->get_Name().view() == name) return child.get();
    return nullptr;
}

const XmlNode* FindElement(const XmlNode* node, std::string_view path) {
    while (node && !path.empty()) node = FindChild(*node, NextPart(path));
    return node;
}

XmlNode* MakeElement(XmlNode* node, std::string_view path) {
    while (!path.empty()) {
        const std::string_view part = NextPart(path);
        XmlNode* child = FindChild(*node, part);
        node = child ? child : node->AddNode(XString(part));
    }
    return node;
}

} // namespace

XmlNode::XmlNode(const XmlNode& other) : AuxIUnknown(other) {
    *this = other;
}

XmlNode& XmlNode::operator=(const XmlNode& other) {
    if (this == &other) return *this;
    // The other element may be a descendant of this one, so its children are copied first.
    std::vector<REF<XmlNode>> children;
    children.reserve(other.m_vecChildren.size());
    for (const REF<XmlNode>& child : other.m_vecChildren)
        children.push_back(REF(new XmlNode(*child)));
    m_strName = other.m_strName;
    m_strText = other.m_strText;
    m_nNextIndex = other.m_nNextIndex;
    m_vecAttributes = other.m_vecAttributes;
    m_vecChildren.swap(children);
    return *this;
}

int XmlNode::QueryInterface(uint64_t id, void** out) {
    return Answer(this, kInterfaceId, id, out);
}

std::vector<XmlNode*> XmlNode::Elements() const {
    std::vector<XmlNode*> elements;
    elements.reserve(m_vecChildren.size());
    for (const REF<XmlNode>& child : m_vecChildren)
        if (child->m_strName != kCommentName) elements.push_back(child.get());
    return elements;
}

const XString* XmlNode::FindAttrib(const char* name) const {
    const auto found = std::lower_bound(m_vecAttributes.begin(), m_vecAttributes.end(), name,
                                        CmpXmlAttributeName());
    return found != m_vecAttributes.end() && found->name == name ? &found->value : nullptr;
}

XString XmlNode::FindAttribValue(const char* name) const {
    const XString* value = FindAttrib(name);
    return value ? *value : XString();
}

XString XmlNode::FindAttribValueEx(const char* path) const {
    std::string_view elements;
    const std::string_view name = LastPart(path, elements);
    const XmlNode* node = FindElement(this, elements);
    return node ? node->FindAttribValue(name.data()) : XString();
}

XString XmlNode::FindAttribValueEx(const char* elementPath, const char* attribute) const {
    const XmlNode* node = FindFirstNodeEx(elementPath);
    return node ? node->FindAttribValue(attribute) : XString();
}

XmlNode* XmlNode::FindFirstNode(const char* name) const {
    return FindChild(*this, name);
}

XmlNode* XmlNode::FindNextNode(int& cursor, const char* name) const {
    const int count = int(m_vecChildren.size());
    for (int i = std::max(cursor, 0); i < count; ++i) {
        if (m_vecChildren[size_t(i)]->m_strName != name) continue;
        cursor = i + 1;
        return m_vecChildren[size_t(i)].get();
    }
    cursor = count + 1;
    return nullptr;
}

XmlNode* XmlNode::FindFirstNodeEx(const char* path) const {
    std::string_view elements;
    const std::string_view name = LastPart(path, elements);
    const XmlNode* parent = FindElement(this, elements);
    return parent ? FindChild(*parent, name) : nullptr;
}

XString& XmlNode::AddAttrib(const XString& name) {
    auto place = std::lower_bound(m_vecAttributes.begin(), m_vecAttributes.end(), name.c_str(),
                                  CmpXmlAttributeName());
    if (place == m_vecAttributes.end() || !(place->name == name))
        place = m_vecAttributes.insert(place, {name, {}, m_nNextIndex++});
    return place->value;
}

XString& XmlNode::AddAttribEx(const char* path) {
    std::string_view elements;
    const std::string_view name = LastPart(path, elements);
    return MakeElement(this, elements)->AddAttrib(XString(name));
}

XmlNode* XmlNode::AddNode(const XString& name) {
    return m_vecChildren.emplace_back(new XmlNode(name)).get();
}

XmlNode* XmlNode::AddNodeEx(const char* path) {
    std::string_view elements;
    const std::string_view name = LastPart(path, elements);
    return MakeElement(this, elements)->AddNode(XString(name));
}

int XmlNode::DelNode(int position) {
    if (position < 0 || position >= int(m_vecChildren.size())) return 0;
    m_vecChildren.erase(m_vecChildren.begin() + position);
    return 1;
}

int XmlNode::DelNode(const XmlNode* child) {
    for (size_t i = 0; child && i < m_vecChildren.size(); ++i)
        if (m_vecChildren[i].get() == child) return DelNode(int(i));
    return 0;
}

int XmlNode::DelNode(const char* name, bool all) {
    if (!name) return 0;
    if (!all) return DelNode(FindFirstNode(name));
    const XString kept(name); // copied, because the name may belong to a child that is removed
    return int(std::erase_if(
        m_vecChildren, [&kept](const REF<XmlNode>& child) { return child->m_strName == kept; }));
}

int XmlNode::DelNodeIfEmpty(const XmlNode* child) {
    const bool empty = child && child->m_vecAttributes.empty() && child->m_vecChildren.empty() &&
                       child->m_strText.IsEmpty();
    return empty ? DelNode(child) : 0;
}

void XmlNode::Merge(const XmlNode& other) {
    const std::vector<XmlAttrib> attributes = other.m_vecAttributes;
    m_vecAttributes.insert(m_vecAttributes.end(), attributes.begin(), attributes.end());
    std::stable_sort(m_vecAttributes.begin(), m_vecAttributes.end(), CmpXmlAttributeName());
    std::vector<REF<XmlNode>> children = other.m_vecChildren;
    children.insert(children.end(), m_vecChildren.begin(), m_vecChildren.end());
    m_vecChildren.swap(children);
}

void XmlNode::Clear() {
    m_vecAttributes.clear();
    m_vecChildren.clear();
    m_nNextIndex = 0;
}

} // namespace pyx_singlebyte
