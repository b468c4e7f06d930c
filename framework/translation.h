#pragma once

#include "framework/xstring.h"

// Every text that the player sees is written in Chinese in the code and translated when it is
// shown. A worker thread fills the table, and all threads see it at once when it is complete.

int __language_initialize(const char* language);
int __language_destroy();
/** Returns the translation, or the argument itself. Valid until the table is destroyed. */
const char* __language_translate_utf8(const char* text);
pyx_singlebyte::XString __language_unescape(const char* text, int length);

namespace PYX {

/** Called for a built-in text that is no valid UTF-8, to show the error to the developer. */
extern void (*g_pfnBrokenLiteral)(const char* file, int line, const char* function);

const char* Translate(const char* literal, const char* file, int line, const char* function);

/** Whether a text may replace a printf format: it has the same conversions for the same arguments.
 *  A translation may number them to change their order: "%2$s". */
bool SameConversions(const char* format, const char* other);

/** printf with a translated format. Language files come from outside, so a translation whose
 *  conversions differ from the literal's is not used. */
pyx_singlebyte::XString FormatTranslated(const char* literal, ...) PYX_PRINTF(1, 2);

/** printf with a format from outside, such as a layout. If its conversions differ from the
 *  pattern's, it is shown unformatted. */
pyx_singlebyte::XString FormatGiven(const char* format, const char* pattern, ...) PYX_PRINTF(2, 3);

/** Converts a player's name to an element name of the profile. Legal names stay as they are; other
 *  bytes become _XX, so that no name can break the file or reach another entry. */
pyx_singlebyte::XString ProfileKey(const char* playerName);

} // namespace PYX

/** The translation of a built-in text. */
#define TR(literal) (::PYX::Translate(literal, __FILE__, __LINE__, __func__))
