#pragma once

#include "Classes/rules/names.h"
#include "framework/xstring.h"

// Which names mean the same account. The server finds accounts by this rule, and devices the players
// whom they know.

namespace Hollowmere {

inline std::string WithoutBlanks(pyx_singlebyte::XString text) {
    text.TrimLeft();
    text.TrimRight();
    return text.c_str();
}

/** Phone keyboards add blanks and capital letters to a name. Older worlds have names that differ
 *  only in them, so the most similar one is meant. 0: it is another name. */
inline int AccountSimilarity(const char* known, const char* given) {
    const std::string one = WithoutBlanks(known), other = WithoutBlanks(given);
    if (other.empty()) return 0;
    if (strcmp(known, given) == 0) return 3;
    return one == other ? 2 : IsSameName(one.c_str(), other.c_str());
}

} // namespace Hollowmere
