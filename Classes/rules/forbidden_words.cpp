#include "Classes/rules/forbidden_words.h"

#include "framework/data_file.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

namespace {

/** The list is loaded on first use. Without the file all words are allowed. */
const std::vector<XString>& forbiddenWords() {
    static const std::vector<XString> words = [] {
        std::vector<XString> found;
        pyx_singlebyte::XmlParse document;
        if (!LoadXmlFromFile(document, "db/forbiddenkeyword.xml", false, true)) return found;
        const XmlNode* list = document.FindFirstNode("word");
        if (!list) return found;
        XString text = list->get_Text();
        for (const char separator : {'\r', '\n', '\t', '\v'}) text.Replace(separator, ',');
        pyx_singlebyte::_SplitString(found, text, ',', true);
        return found;
    }();
    return words;
}

/** Returns the end of a match that begins at `at`, or 0. Spaces in the text are skipped. */
int matchWord(const char* text, int at, const char* word) {
    for (; *word; ++at)
        if (text[at] != ' ' && text[at] != *word++) return 0;
    return at;
}

/** Returns begin and end of the first match; the end is 0 when there is none. */
std::pair<int, int> findWord(const XString& text, const XString& word) {
    for (int begin = 0; begin < text.GetLength(); ++begin)
        if (const int end = matchWord(text, begin, word)) return {begin, end};
    return {0, 0};
}

} // namespace

bool HasForbiddenWord(const XString& text) {
    for (const XString& word : forbiddenWords())
        if (findWord(text, word).second > 0) return true;
    return false;
}

void ReplaceForbiddenWords(XString& text) {
    for (const XString& word : forbiddenWords())
        if (const auto [begin, end] = findWord(text, word); end > 0)
            text = text.Left(begin) + TR("※※※") + text.Mid(end);
}

} // namespace Hollowmere
