/*
 * Checks decoding one step at a time and checking a whole text against the same table. A row gives
 * the text, the bytes to step over, the resulting code point and whether the checker must return
 * the text's start or null.
 */
#include "framework/utf8.h"

#include <gtest/gtest.h>

TEST(Utf8, StepsAndDecodesWithoutLeavingTheText) {
    const struct {
        std::string_view text;
        int step;
        char32_t point;
        bool valid;
    } cases[] = {
        {"a", 1, 'a', true},
        {"\xC3\xA4x", 2, 0xE4, true},
        {"\xE4\xBD\xA0", 3, 0x4F60, true},
        {"\xF0\x9F\x98\x80", 4, 0x1F600, true},
        {"\xE4\xBD", 1, 0xFFFD, false}, // cut
        {"\xC3"
         "a",
         1, 0xFFFD, false},                // followed by another character
        {"\xA4", 1, 0xFFFD, false},        // stray
        {"\xC0\x80", 2, 0xFFFD, true},     // overlong encoding: complete, but invalid
        {"\xED\xA0\x80", 3, 0xFFFD, true}, // a lone surrogate
        {"", 0, 0xFFFD, true},
    };
    for (const auto& c : cases) {
        int step = -1;
        EXPECT_EQ(PYX::Utf8Decode(c.text, step), c.point);
        EXPECT_EQ(step, c.step);
        // Only the byte structure counts here: C0 80 and ED A0 80 pass the checker, although the
        // decoder turns both into FFFD.
        const char* checked = _pyxCheckUtf8(c.text.data(), int(c.text.size()));
        EXPECT_EQ(checked, c.valid ? c.text.data() : nullptr);
    }
    EXPECT_TRUE(_pyxCheckUtf8("你好"));
}
