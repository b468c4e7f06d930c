#include "engine/words.h"

#include <memory>
#include <unicode/ubrk.h>

namespace pane {

namespace {

using Breaker = std::unique_ptr<UBreakIterator, decltype(&ubrk_close)>;

/** Opening one reads the dictionary, so that there is only one. */
UBreakIterator* chineseWords() {
    UErrorCode error = U_ZERO_ERROR;
    static const Breaker breaker(ubrk_open(UBRK_WORD, "zh", nullptr, 0, &error), ubrk_close);
    return breaker.get();
}

} // namespace

std::vector<size_t> wordStarts(std::string_view text) {
    std::vector<size_t> starts;
    UBreakIterator* words = chineseWords();
    if (!words) return starts;
    UErrorCode error = U_ZERO_ERROR;
    UText utf8 = UTEXT_INITIALIZER;
    utext_openUTF8(&utf8, text.data(), int64_t(text.size()), &error);
    ubrk_setUText(words, &utf8, &error);
    if (U_SUCCESS(error))
        for (int32_t at = ubrk_first(words); at != UBRK_DONE; at = ubrk_next(words))
            starts.push_back(size_t(at));
    utext_close(&utf8);
    return starts;
}

} // namespace pane
