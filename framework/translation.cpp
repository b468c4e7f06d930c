#include "framework/translation.h"

#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/utf8.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

using pyx_singlebyte::XString;

namespace {

/** Maps source texts to translations. A key points to the characters of its entry's source text. */
class TranslationTable {
public:
    /** If a text is added twice, the first translation is kept. */
    void Add(const XString& source, const XString& translation) {
        entries_.try_emplace(source.c_str(), source, translation);
    }
    const char* Find(const char* source) const {
        const auto found = entries_.find(source);
        return found == entries_.end() ? nullptr : found->second.second.c_str();
    }

private:
    std::unordered_map<const char*, std::pair<XString, XString>, PYX::hash_string,
                       PYX::equal_string>
        entries_;
};

std::atomic<const TranslationTable*> published{nullptr};

// Replaced tables are never freed: texts from them may still be in use, also by threads that
// outlive `main`.
std::mutex tablesMutex;
auto& tables = *new std::vector<std::unique_ptr<const TranslationTable>>;

void Publish(std::unique_ptr<const TranslationTable> table) {
    const std::lock_guard lock(tablesMutex);
    published.store(table.get(), std::memory_order_release);
    tables.push_back(std::move(table));
}

void __language_readfile(const char* path, TranslationTable& table) {
    const FileBytes bytes(Hollowmere::getFileData(path, "rb", false));
    if (!bytes) return;
    std::vector<XString> lines;
    _pyxSplitStringA(XString(bytes->view()), "\r\n", lines, true);
    XString source;
    for (XString& line : lines) {
        line.TrimLeft();
        line.TrimRight();
        const auto rest = [&line] {
            return __language_unescape(line.c_str() + 1, line.GetLength() - 1);
        };
        if (line.GetAt(0) == ':') {
            source = rest();
        } else if (line.GetAt(0) == '>' && !source.IsEmpty()) {
            const XString translation = rest();
            table.Add(source, translation.IsEmpty() ? source : translation);
            source.Empty();
        }
    }
}

} // namespace

int __language_initialize(const char* language) {
    auto table = std::make_unique<TranslationTable>();
    const XString folder = "language/" + XString(language) + "/";
    pyx_singlebyte::XmlParse list;
    const int loaded = Hollowmere::LoadXmlFromFile(list, folder + "list.xml", false, true);
    if (loaded)
        for (const auto* file : list.Elements())
            __language_readfile(folder + file->get_Text(), *table);
    Publish(std::move(table));
    return loaded;
}

int __language_destroy() {
    const std::lock_guard lock(tablesMutex);
    published = nullptr; // the tables stay, because a worker thread may still translate
    return 1;
}

const char* __language_translate_utf8(const char* text) {
    const TranslationTable* table = published.load(std::memory_order_acquire);
    const char* translation = table && text ? table->Find(text) : nullptr;
    return translation ? translation : text;
}

XString __language_unescape(const char* text, int length) {
    XString result;
    char* const begin = result.GetBuffer(length);
    char* out = begin;
    for (; *text && out < begin + length; ++text) {
        if (*text != '\\' || !text[1]) {
            *out++ = *text;
            continue;
        }
        switch (*++text) {
        case 'b':
            *out++ = '\b';
            break;
        case 'n':
            *out++ = '\n';
            break;
        case 'p':
            *out++ = ' ';
            break;
        case 'r':
            *out++ = '\r';
            break;
        case 't':
            *out++ = '\t';
            break;
        default:
            *out++ = *text;
        }
    }
    result.ReleaseBuffer(int(out - begin));
    return result;
}

void (*PYX::g_pfnBrokenLiteral)(const char* file, int line, const char* function) = nullptr;

const char* PYX::Translate(const char* literal, const char* file, int line, const char* function) {
    if (!_pyxCheckUtf8(literal) && g_pfnBrokenLiteral) g_pfnBrokenLiteral(file, line, function);
    return __language_translate_utf8(literal);
}
