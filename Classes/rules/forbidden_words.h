#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** Finds the forbidden words of db/forbiddenkeyword.xml, also with spaces between their
 *  characters. */
bool HasForbiddenWord(const pyx_singlebyte::XString& text);
/** Replaces the first match of each word. */
void ReplaceForbiddenWords(pyx_singlebyte::XString& text);

} // namespace Hollowmere
