#pragma once

#include "framework/xstring.h"

namespace PYX {

/** Writes one line to the log. Any thread may call it; data and translated texts are arguments,
 *  never the format. Never log passwords and tokens. */
void Log(const char* format, ...) PYX_PRINTF(1, 2);

/** Sets a receiver for all lines instead of the standard error stream; null restores that. */
void SetLogSink(void (*sink)(const char* line));

} // namespace PYX
