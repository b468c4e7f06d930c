/*
 * Writes a tree of XML nodes as text, with tab indentation and CRLF line ends, into a file object.
 * The public functions create an XmlWriter, whose Put methods gather the pieces in one buffer, and
 * its destructor passes on what is left. The output is therefore complete only once the writer is
 * destroyed. Elements are written recursively, each child one level deeper than its parent.
 */
#include "framework/file.h"
#include "framework/xml_document.h"
#include "framework/xml_syntax.h"

#include <algorithm>

namespace pyx_singlebyte {

namespace {

/** Sorts by order of creation. After a merge several attributes may have the same index; they stay
 *  sorted by name. */
struct CmpXmlAttributeIndex {
    bool operator()(const XmlAttrib* a, const XmlAttrib* b) const {
        // std::sort may reorder equal elements, so ties need a second key. Addresses follow the
        // names only while the attributes lie in memory sorted by name.
        return a->index != b->index ? a->index < b->index : a < b;
    }
};

/** Collects small pieces, so that the file is written less often. */
class XmlWriter {
public:
    explicit XmlWriter(VFile_Base& file) : file_(file) {}
    ~XmlWriter() { Flush(); }

    void Put(std::string_view text) {
        if (text.size() > sizeof buffer_ - used_) {
            // Flushing first keeps the bytes in order, also when a piece larger than the whole
            // buffer goes straight to the file.
            Flush();
            if (text.size() > sizeof buffer_) {
                file_.Write(text.data(), text.size());
                return;
            }
        }
        memcpy(buffer_ + used_, text.data(), text.size());
        used_ += text.size();
    }

    void PutEscaped(std::string_view text, XmlClass escaped) {
        size_t run = 0;
        for (size_t i = 0; i < text.size(); ++i) {
            if (!IsXmlClass(text[i], escaped)) continue;
            Put(text.substr(run, i - run));
            Put("&");
            // The result is used unchecked, so each byte of the escaped class needs an entry in
            // kXmlEntities. For "a<b" the pieces are "a", "&", the name from the table and "b".
            Put(std::find_if(std::begin(kXmlEntities), std::end(kXmlEntities),
                             [&](const XmlEntity& entity) { return entity.byte == text[i]; })
                    ->name);
            run = i + 1;
        }
        Put(text.substr(run));
    }

    void PutIndent(int depth) {
        for (int i = 0; i < depth; ++i) Put("\t");
    }

    void PutAttributes(const XmlNode& node) {
        // The vector is shared by all levels of the recursion. This works because a node's
        // attributes are finished before its children start.
        byIndex_.clear();
        for (const XmlAttrib& attribute : node.get_Attributes()) byIndex_.push_back(&attribute);
        std::sort(byIndex_.begin(), byIndex_.end(), CmpXmlAttributeIndex());
        for (const XmlAttrib* attribute : byIndex_) {
            Put(" ");
            Put(attribute->name.view());
            Put("=\"");
            PutEscaped(attribute->value.view(), kEscapedInValues);
            Put("\"");
        }
    }

    void PutElement(const XmlNode& node, int depth) {
        const std::string_view name = node.get_Name().view();
        const std::string_view text = node.get_Text().view();
        PutIndent(depth);
        Put("<");
        Put(name);
        // Comment text is put unescaped, since XML expands no entities inside comments.
        if (name == kCommentName) {
            Put(" ");
            Put(text);
            Put(" -->\r\n");
            return;
        }
        PutAttributes(node);
        if (node.get_Children().empty() && text.empty()) {
            Put(" />\r\n");
            return;
        }
        Put(">");
        // Line breaks are added only when there are children; in a leaf they would become part of
        // its text.
        if (!node.get_Children().empty()) Put("\r\n");
        PutEscaped(text, kEscapedInText);
        if (!node.get_Children().empty()) {
            if (!text.empty()) Put("\r\n");
            for (const REF<XmlNode>& child : node.get_Children()) PutElement(*child, depth + 1);
            PutIndent(depth);
        }
        Put("</");
        Put(name);
        Put(">\r\n");
    }

    void PutHeader(const XmlNode& header, int depth) {
        PutIndent(depth);
        Put("<?");
        Put(header.get_Name().view());
        PutAttributes(header);
        Put("?>\r\n");
    }

    void PutDeclaration(const XmlDTDInfo& declaration, int depth) {
        PutIndent(depth);
        Put("<!");
        Put(declaration.words[0].view());
        for (int i = 1; i < 3; ++i) {
            Put(" ");
            Put(declaration.words[i].view());
        }
        for (const XString& text : declaration.strings) {
            Put(" \"");
            PutEscaped(text.view(), kEscapedInValues);
            Put("\"");
        }
        Put(" >\r\n");
    }

private:
    void Flush() {
        if (used_) file_.Write(buffer_, used_);
        used_ = 0;
    }

    VFile_Base& file_;
    size_t used_ = 0;
    std::vector<const XmlAttrib*> byIndex_;
    // One writer serves the whole recursion, so this buffer takes up stack space once and not once
    // per nesting level.
    char buffer_[16384];
};

} // namespace

int XmlNode::Write(VFile_Base& file, int depth) const {
    XmlWriter(file).PutElement(*this, depth);
    return 1;
}

int XmlNode::WriteHeader(VFile_Base& file, int depth) const {
    XmlWriter(file).PutHeader(*this, depth);
    return 1;
}

void XmlNode::ToString(XString& text) const {
    VMemFile file;
    file.Open(nullptr, 0);
    // The temporary writer inside Write is destroyed before Write returns, so the data is complete
    // when it is copied below.
    Write(file, 0);
    text = XString(file.data(), int(file.GetLength()));
}

void XmlParse::Write(VFile_Base& file, int depth) const {
    XmlWriter writer(file);
    // Without header attributes the declaration is left out too, even if it has words.
    if (!m_header.get_Attributes().empty()) {
        writer.PutHeader(m_header, depth);
        if (!m_declaration.words[0].IsEmpty()) writer.PutDeclaration(m_declaration, depth);
    }
    writer.PutElement(*this, depth);
}

void WriteString(VFile_Base& file, const char* text, int length) {
    XmlWriter(file).PutEscaped({text, size_t(length)}, kEscapedInValues);
}

void WriteTagString(VFile_Base& file, const char* text, int length) {
    XmlWriter(file).PutEscaped({text, size_t(length)}, kEscapedInText);
}

} // namespace pyx_singlebyte
