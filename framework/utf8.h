#pragma once

#include <string>
#include <string_view>

/** Returns the text if all its sequences are complete, else null. Length -1: up to the NUL. */
const char* _pyxCheckUtf8(const char* text, int length = -1);

namespace PYX {

/** The length of the character at the start of the text: never past its end, at least 1 when it is
 *  not empty. A stray or incomplete byte counts as one character. */
int Utf8Step(std::string_view text);

/** The code point at the start, U+FFFD for invalid bytes; `step` receives its length in bytes. */
char32_t Utf8Decode(std::string_view text, int& step);

/** An unpaired surrogate becomes U+FFFD. */
std::string Utf8From(std::u16string_view units);

} // namespace PYX
