#pragma once

#include "framework/reference.h"
#include "framework/xstring.h"

#include <cstdint>
#include <vector>

class VFile_Base;

namespace pyx_singlebyte {

struct XmlAttrib {
    XString name;
    XString value;
    int32_t index; // number in the order of creation, in which attributes are written
};

/** An element: attributes, one text and child elements.
 *
 * Lookups return null or the empty string for what is missing and never fail. Paths are element
 * names joined by slashes, ending in an attribute or element name: "Affirm/CallMonster/Value".
 * Children are shared by reference: one taken out of a tree outlives it.
 */
class XmlNode : public AuxIUnknown<> {
public:
    static constexpr uint64_t kInterfaceId = 0x728363EC4684C0FA;

    XmlNode() = default;
    explicit XmlNode(const XString& name) : m_strName(name) {}
    /** Copies are deep. */
    XmlNode(const XmlNode& other);
    XmlNode& operator=(const XmlNode& other);

    int QueryInterface(uint64_t id, void** out) override;

    const XString& get_Name() const { return m_strName; }
    void set_Name(const XString& name) { m_strName = name; }
    const XString& get_Text() const { return m_strText; }
    void set_Text(const XString& text) { m_strText = text; }
    /** Sorted by name. */
    const std::vector<XmlAttrib>& get_Attributes() const { return m_vecAttributes; }
    /** Includes comments. */
    const std::vector<REF<XmlNode>>& get_Children() const { return m_vecChildren; }
    /** The children without comments, for code that reads data. This element owns them. */
    std::vector<XmlNode*> Elements() const;

    const XString* FindAttrib(const char* name) const;
    XString FindAttribValue(const char* name) const;
    XString FindAttribValueEx(const char* path) const;
    XString FindAttribValueEx(const char* elementPath, const char* attribute) const;
    XmlNode* FindFirstNode(const char* name) const;
    /** The next child of that name from `cursor` on, which starts at 0; null after the last. */
    XmlNode* FindNextNode(int& cursor, const char* name) const;
    XmlNode* FindFirstNodeEx(const char* path) const;

    /** Returns the value of that attribute, which is created when it is missing. The reference is
     *  valid until this element's attributes change. */
    XString& AddAttrib(const XString& name);
    XString& AddAttribEx(const char* path);
    XmlNode* AddNode(const XString& name);
    /** Creates missing elements on the path and always a new one at its end. */
    XmlNode* AddNodeEx(const char* path);
    int DelNode(int position);
    int DelNode(const XmlNode* child);
    int DelNode(const char* name, bool all);
    int DelNodeIfEmpty(const XmlNode* child);
    /** Adds another element's content: lookups find its children first, its attributes last. */
    void Merge(const XmlNode& other);
    void Clear();

    int Write(VFile_Base& file, int depth) const;
    int WriteHeader(VFile_Base& file, int depth) const;
    void ToString(XString& text) const;

private:
    friend class XmlReader;

    XString m_strName;
    XString m_strText;
    int32_t m_nNextIndex = 0;
    std::vector<XmlAttrib> m_vecAttributes;
    std::vector<REF<XmlNode>> m_vecChildren;
};

struct XmlDTDInfo {
    XString words[3];
    std::vector<XString> strings;
};

/** A document is its own root element. */
class XmlParse : public XmlNode {
public:
    /** Returns the position after the root element, or null when the text is malformed. */
    const char* Parse(const char* text, uint32_t length = 0xFFFFFFFF);
    int ParseFromFile(const char* path);
    void Clear();
    void Write(VFile_Base& file, int depth) const;

    const XmlNode& get_Header() const { return m_header; }
    XmlNode& get_Header() { return m_header; }
    const XmlDTDInfo& get_Declaration() const { return m_declaration; }

private:
    friend class XmlReader;

    XmlNode m_header;
    XmlDTDInfo m_declaration;
};

/** These write text with the escapes that an attribute value, or an element's text, needs. */
void WriteString(VFile_Base& file, const char* text, int length);
void WriteTagString(VFile_Base& file, const char* text, int length);

} // namespace pyx_singlebyte
