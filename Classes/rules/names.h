#pragma once

#include "Classes/rules/forbidden_words.h"
#include "framework/utf8.h"

#include <algorithm>
#include <cstring>
#include <strings.h>

// Rules for the names of players and guilds.

namespace Hollowmere {

/** Characters that names can't contain, because packets and files use some of them as separators.
 *  The first four are white space. */
constexpr char kNotInNames[] = " \t\r\n`~!@#$%^&*()=+|\\;:'\"<>,.?/";
constexpr const char* kVisibleNotInNames = kNotInNames + 4;

constexpr bool IsControlCharacter(char c) {
    return (c >= 0 && c < ' ') || c == 0x7F;
}

inline bool HasOnlyNameCharacters(const char* name) {
    return !strpbrk(name, kNotInNames) &&
           std::none_of(name, name + strlen(name), IsControlCharacter);
}

/** Not case-sensitive. */
inline bool IsSameName(const char* one, const char* other) {
    return strcasecmp(one, other) == 0;
}

/** Players with such a name could speak for the game. In the chat these words are allowed. */
inline bool SoundsOfficial(const char* name) {
    constexpr const char* kWords[] = {"系统", "官方", "客服", "管理员"};
    return std::ranges::any_of(kWords, [name](const char* word) { return strstr(name, word); });
}

/** The servers use this check; clients tell the player more exactly what is wrong. */
inline bool IsName(const pyx_singlebyte::XString& name) {
    constexpr int kLongest = 48; // maximum length in bytes
    return !name.IsEmpty() && name.GetLength() <= kLongest && HasOnlyNameCharacters(name) &&
           _pyxCheckUtf8(name) && !HasForbiddenWord(name);
}

} // namespace Hollowmere
