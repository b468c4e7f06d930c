#pragma once

#include <string>
#include <string_view>

/** The text when every sequence in it is complete, else null. Length -1 means up to the NUL. */
const char* _pyxCheckUtf8(const char* text, int length = -1);

namespace PYX {

/** Bytes of the character at the start of the text: never past its end, at least 1 when it is not
 *  empty. A stray or cut byte counts as a character of its own. */
int Utf8Step(std::string_view text);

/** The code point at the start, U+FFFD for bytes that form none; `step` receives its bytes. */
char32_t Utf8Decode(std::string_view text, int& step);

/** Half a pair of units becomes U+FFFD. */
std::string Utf8From(std::u16string_view units);

} // namespace PYX
