#include "framework/resource.h"
#include "framework/shared_texts.h"
#include "framework/xml_document.h"
#include "framework/xml_syntax.h"

#include <algorithm>
#include <numeric>

namespace pyx_singlebyte {

namespace {

constexpr int kDeepest = 256; // documents come from servers, too, and each level uses stack

XString Decoded(std::string_view raw) {
    if (!memchr(raw.data(), '&', raw.size()) && !memchr(raw.data(), 0, raw.size()))
        return XString(raw);
    XString text;
    char* out = text.GetBuffer(int(raw.size()));
    char* const begin = out;
    while (!raw.empty() && raw[0]) {
        const char* next = std::find(raw.begin(), raw.end(), '&');
        const std::string_view run(raw.data(), strnlen(raw.data(), size_t(next - raw.begin())));
        out += run.copy(out, run.size());
        raw.remove_prefix(run.size());
        if (raw.empty() || raw[0] != '&') break;
        raw.remove_prefix(1);
        const auto entity =
            std::find_if(std::begin(kXmlEntities), std::end(kXmlEntities),
                         [raw](const XmlEntity& e) { return raw.starts_with(e.name); });
        if (entity == std::end(kXmlEntities)) {
            *out++ = '&';
        } else {
            *out++ = entity->byte;
            raw.remove_prefix(entity->name.size());
        }
    }
    text.ReleaseBuffer(int(out - begin));
    return text;
}

/** The attribute names of an element. Successive records of a table have the same names, so these
 *  are tried first, and their sorted order is reused. */
class RepeatedNames {
public:
    void Restart() { count_ = 0; }
    const XString& Next(std::string_view raw, SharedTexts& texts) {
        if (count_ == names_.size() || names_[count_].raw != raw) {
            names_.resize(count_);
            names_.push_back({raw, texts.Get(raw)});
            sorted_.clear();
        }
        return names_[count_++].text;
    }
    /** Positions in the order of the names; equal names stay in the order of the document. */
    const std::vector<int>& Sorted() {
        if (sorted_.size() == count_) return sorted_;
        names_.resize(count_);
        sorted_.resize(count_);
        std::iota(sorted_.begin(), sorted_.end(), 0);
        std::stable_sort(sorted_.begin(), sorted_.end(), [this](int a, int b) {
            return names_[size_t(a)].text < names_[size_t(b)].text;
        });
        return sorted_;
    }

private:
    struct Name {
        std::string_view raw;
        XString text;
    };

    std::vector<Name> names_;
    std::vector<int> sorted_;
    size_t count_ = 0;
};

} // namespace

/** Reads the caller's bytes in one pass. Each Read... function returns false for malformed text;
 *  the position is then invalid. */
class XmlReader {
public:
    explicit XmlReader(std::string_view text) : at_(text.data()), end_(at_ + text.size()) {}

    const char* ReadDocument(XmlParse& document) {
        if (!ReadHeaders(document.m_header) || !SkipComments()) return nullptr;
        if (!document.m_header.get_Attributes().empty() && StartsWith("<!"))
            if (!ReadDeclaration(document.m_declaration) || !SkipComments()) return nullptr;
        return ReadElement(document, 1) ? at_ : nullptr;
    }

private:
    bool AtEnd() const { return at_ == end_; }
    bool StartsWith(std::string_view text) const { return Rest().starts_with(text); }
    std::string_view Rest() const { return {at_, size_t(end_ - at_)}; }

    void SkipWhite() {
        while (at_ != end_ && IsXmlClass(*at_, kWhite)) ++at_;
    }
    bool Take(std::string_view text) {
        if (!StartsWith(text)) return false;
        at_ += text.size();
        return true;
    }
    std::string_view TakeRun(XmlClass members) {
        const char* begin = at_;
        while (at_ != end_ && IsXmlClass(*at_, members)) ++at_;
        return {begin, size_t(at_ - begin)};
    }
    static std::string_view WithoutTrailingWhite(std::string_view text) {
        while (!text.empty() && IsXmlClass(text.back(), kWhite)) text.remove_suffix(1);
        return text;
    }

    /** If there are several headers, the first one is kept. */
    bool ReadHeaders(XmlNode& first) {
        for (bool isFirst = true;; isFirst = false) {
            SkipWhite();
            if (!Take("<?")) return !AtEnd();
            XmlNode ignored;
            XmlNode& header = isFirst ? first : ignored;
            SkipWhite();
            const std::string_view target = TakeRun(kWord);
            if (target.empty()) return false;
            header.m_strName = texts_.Get(target);
            SkipWhite();
            ReadAttributes(header, false);
            if (!Take("?>")) return false;
        }
    }

    /** Comments before the root element are dropped. */
    bool SkipComments() {
        for (SkipWhite(); StartsWith("<!--"); SkipWhite())
            if (XmlNode ignored; !ReadComment(ignored)) return false;
        return !AtEnd();
    }

    bool ReadDeclaration(XmlDTDInfo& declaration) {
        Take("<!");
        for (XString& word : declaration.words) {
            SkipWhite();
            const std::string_view raw = TakeRun(kWord);
            if (raw.empty()) return false;
            word = texts_.Get(raw);
        }
        do {
            SkipWhite();
            std::string_view raw;
            if (!ReadValue(raw)) return false;
            declaration.strings.push_back(texts_.Get(raw));
            SkipWhite();
        } while (!Take(">"));
        return true;
    }

    bool ReadValue(std::string_view& raw) {
        if (AtEnd()) return false;
        const char quote = *at_;
        if (quote != '"' && quote != '\'') {
            raw = TakeRun(kWord);
            return !raw.empty() && !AtEnd();
        }
        const char* begin = at_ + 1;
        const auto* close = static_cast<const char*>(memchr(begin, quote, size_t(end_ - begin)));
        if (!close) return false;
        raw = {begin, size_t(close - begin)};
        at_ = close + 1;
        return true;
    }

    /** Reads all attributes and stops before the first character that starts none. */
    void ReadAttributes(XmlNode& node, bool commas) {
        attributes_.clear();
        names_.Restart();
        for (;;) {
            const char* before = at_;
            const std::string_view name = TakeRun(kWord);
            SkipWhite();
            std::string_view value;
            bool read = !name.empty() && Take("=");
            if (read) {
                SkipWhite();
                read = ReadValue(value);
            }
            if (!read) {
                at_ = before;
                break;
            }
            attributes_.push_back({names_.Next(name, texts_).CopyUnpublished(),
                                   texts_.Get(value).CopyUnpublished(), node.m_nNextIndex++});
            SkipWhite();
            if (commas && Take(",")) SkipWhite();
        }
        if (attributes_.empty()) return; // keeps the names for the next element that has attributes
        node.m_vecAttributes.reserve(attributes_.size());
        for (const int position : names_.Sorted())
            node.m_vecAttributes.push_back(std::move(attributes_[size_t(position)]));
    }

    bool ReadComment(XmlNode& node) {
        Take("<!--");
        SkipWhite();
        const size_t length = Rest().find("-->");
        if (length == std::string_view::npos) return false;
        node.m_strName = kCommentName;
        node.m_strText = XString(WithoutTrailingWhite({at_, length}));
        at_ += length + 3;
        return true;
    }

    bool ReadElement(XmlNode& node, int depth) {
        if (StartsWith("<!--")) return ReadComment(node);
        if (depth > kDeepest || !Take("<")) return false;
        SkipWhite();
        const std::string_view name = TakeRun(kWord);
        // When written, such a name would read as a declaration or a header.
        if (name.empty() || name[0] == '!' || name[0] == '?') return false;
        node.m_strName = texts_.Get(name);
        SkipWhite();
        ReadAttributes(node, true);
        if (Take("/>")) return true;
        if (!Take(">") || !ReadContent(node, depth)) return false;
        if (!Take("</") || TakeRun(kWord) != name) return false;
        SkipWhite();
        return Take(">");
    }

    /** Reads up to the closing tag. If there are several texts, the last one is kept. */
    bool ReadContent(XmlNode& node, int depth) {
        const size_t firstChild = children_.size();
        for (SkipWhite(); !StartsWith("</"); SkipWhite()) {
            if (StartsWith("<")) {
                REF<XmlNode> child(new XmlNode);
                if (!ReadElement(*child, depth + 1)) return false;
                children_.push_back(std::move(child));
            } else {
                const std::string_view text = TakeRun(kText);
                if (text.empty()) return false;
                node.m_strText = texts_.Get(WithoutTrailingWhite(text));
            }
        }
        const auto first = children_.begin() + ptrdiff_t(firstChild);
        node.m_vecChildren.assign(std::make_move_iterator(first),
                                  std::make_move_iterator(children_.end()));
        children_.erase(first, children_.end());
        return true;
    }

    const char* at_;
    const char* end_;
    SharedTexts texts_{Decoded};
    RepeatedNames names_;
    // Collected here first, so that each element's own list is allocated in its final size.
    std::vector<XmlAttrib> attributes_;
    std::vector<REF<XmlNode>> children_;
};

const char* XmlParse::Parse(const char* text, uint32_t length) {
    Clear();
    set_Name({});
    set_Text({});
    m_header.set_Name({});
    if (!text) return nullptr;
    std::string_view bytes(text, length == 0xFFFFFFFF ? strlen(text) : length);
    if (bytes.starts_with("\xEF\xBB\xBF")) bytes.remove_prefix(3);
    return XmlReader(bytes).ReadDocument(*this);
}

int XmlParse::ParseFromFile(const char* path) {
    VFile2Memory file;
    if (!file.Create(path, 0)) return 0;
    const char* text = file.Ptr();
    const bool parsed = text && Parse(text, file.Length());
    if (text) file.Free();
    return parsed;
}

void XmlParse::Clear() {
    XmlNode::Clear();
    m_header.Clear();
    m_declaration = {};
}

} // namespace pyx_singlebyte
