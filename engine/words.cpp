/*
 * Finds where words start in UTF-8 text, as byte offsets, with ICU's Chinese word breaker. Words
 * given to addWords() then override it: boundaries inside them are removed. The breaker and the
 * added words are shared by all calls, and nothing here locks them.
 */
#include "engine/words.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <set>
#include <unicode/ubrk.h>

namespace pane {

namespace {

using Breaker = std::unique_ptr<UBreakIterator, decltype(&ubrk_close)>;

/** Opening one reads the dictionary, so that there is only one. */
UBreakIterator* chineseWords() {
    // Only the first call opens the breaker. If that fails, the null pointer stays and
    // wordStarts() returns an empty list from then on.
    UErrorCode error = U_ZERO_ERROR;
    static const Breaker breaker(ubrk_open(UBRK_WORD, "zh", nullptr, 0, &error), ubrk_close);
    return breaker.get();
}

std::set<std::string, std::less<>>& addedWords() {
    static std::set<std::string, std::less<>> words;
    return words;
}

/** The length of the longest added word at the beginning of the text, or 0. */
size_t addedWordAt(std::string_view text) {
    constexpr size_t kShortest = 6, kLongest = 18, kCharacter = 3; // bytes of Chinese characters
    // Tries long words first, so a longer one wins over its own beginning. For 14 bytes it looks
    // up 12, 9 and 6; shorter texts than 6 never enter the loop.
    for (size_t length = std::min(kLongest, text.size()); length >= kShortest; --length)
        if (length % kCharacter == 0 && addedWords().contains(text.substr(0, length)))
            return length;
    return 0;
}

void joinAddedWords(std::string_view text, std::vector<size_t>& starts) {
    if (addedWords().empty()) return;
    for (size_t at = 0; at < text.size();) {
        const size_t length = addedWordAt(text.substr(at));
        if (length == 0) {
            ++at;
            continue;
        }
        // Needs sorted starts and keeps them sorted. With starts 0, 3, 6, 9 and a word of 6 bytes
        // at 3, the entries 3 and 6 are replaced by 3, which leaves 0, 3, 9.
        const auto first = std::ranges::lower_bound(starts, at),
                   last = std::ranges::lower_bound(starts, at + length);
        starts.insert(starts.erase(first, last), at);
        at += length;
    }
}

} // namespace

void addWords(const std::vector<std::string>& words) {
    addedWords().insert(words.begin(), words.end());
}

std::vector<size_t> wordStarts(std::string_view text) {
    std::vector<size_t> starts;
    UBreakIterator* words = chineseWords();
    if (!words) return starts;
    UErrorCode error = U_ZERO_ERROR;
    UText utf8 = UTEXT_INITIALIZER;
    utext_openUTF8(&utf8, text.data(), int64_t(text.size()), &error);
    ubrk_setUText(words, &utf8, &error);
    // ICU also reports the end of the text as a boundary, so the last offset is the text's length.
    if (U_SUCCESS(error))
        for (int32_t at = ubrk_first(words); at != UBRK_DONE; at = ubrk_next(words))
            starts.push_back(size_t(at));
    utext_close(&utf8);
    joinAddedWords(text, starts);
    return starts;
}

} // namespace pane
