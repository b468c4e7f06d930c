#pragma once

#include "framework/xstring.h"

namespace PYX {

/** Writes one line to the log. Any thread; data and translated texts are arguments, never the
 *  format. Passwords and tokens do not belong here. */
void Log(const char* format, ...) PYX_PRINTF(1, 2);

/** Receives every line instead of the standard error stream; null restores that. */
void SetLogSink(void (*sink)(const char* line));

} // namespace PYX
