#pragma once

#include "Classes/rules/forbidden_words.h"
#include "framework/utf8.h"

#include <algorithm>
#include <cstring>
#include <strings.h>

// What players may call themselves and their guilds.

namespace Hollowmere {

/** What no name contains: packets and files list names between some of these. The first four can't
 *  be seen. */
constexpr char kNotInNames[] = " \t\r\n`~!@#$%^&*()=+|\\;:'\"<>,.?/";
constexpr const char* kVisibleNotInNames = kNotInNames + 4;

constexpr bool IsControlCharacter(char c) {
    return (c >= 0 && c < ' ') || c == 0x7F;
}

inline bool HasOnlyNameCharacters(const char* name) {
    return !strpbrk(name, kNotInNames) &&
           std::none_of(name, name + strlen(name), IsControlCharacter);
}

/** Capitals make no difference. */
inline bool IsSameName(const char* one, const char* other) {
    return strcasecmp(one, other) == 0;
}

/** By this servers judge; clients tell more exactly what is wrong. */
inline bool IsName(const pyx_singlebyte::XString& name) {
    constexpr int kLongest = 48; // bytes
    return !name.IsEmpty() && name.GetLength() <= kLongest && HasOnlyNameCharacters(name) &&
           _pyxCheckUtf8(name) && !HasForbiddenWord(name);
}

} // namespace Hollowmere
