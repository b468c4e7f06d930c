#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** Words that nobody may say or be called: those of db/forbiddenkeyword.xml. Spaces in the text
 *  don't hide them. */
bool HasForbiddenWord(const pyx_singlebyte::XString& text);
/** Replaces the first place of each. */
void ReplaceForbiddenWords(pyx_singlebyte::XString& text);

} // namespace Hollowmere
