#pragma once

#include "framework/xstring.h"

// Every text that the player sees is written in Chinese and looked up here when it is shown. The
// table is filled on a worker thread and appears to the others in one step.

int __language_initialize(const char* language);
int __language_destroy();
/** The translation, or the argument itself. Valid until the table is destroyed. */
const char* __language_translate_utf8(const char* text);
pyx_singlebyte::XString __language_unescape(const char* text, int length);

namespace PYX {

/** Shows what the player would report: called for a built-in text that is no valid UTF-8. */
extern void (*g_pfnBrokenLiteral)(const char* file, int line, const char* function);

const char* Translate(const char* literal, const char* file, int line, const char* function);

/** Whether a text may stand in for a printf format: the same conversions for the same
 *  arguments, which a translation may number to change their order: "%2$s". */
bool SameConversions(const char* format, const char* other);

/** printf with a translated format. Language files come from outside, so a translation whose
 *  conversions differ from the literal's is not used. */
pyx_singlebyte::XString FormatTranslated(const char* literal, ...) PYX_PRINTF(1, 2);

/** printf with a format from outside, of a layout for example. One with other conversions than the
 *  pattern's is shown as it is. */
pyx_singlebyte::XString FormatGiven(const char* format, const char* pattern, ...) PYX_PRINTF(2, 3);

/** A player's name as an element name of the profile. Legal names stay as they are; other bytes
 *  become _XX, so that no name can break the file or reach another entry. */
pyx_singlebyte::XString ProfileKey(const char* playerName);

} // namespace PYX

/** A built-in text as the player sees it. */
#define TR(literal) (::PYX::Translate(literal, __FILE__, __LINE__, __func__))
