#pragma once

#include <malloc.h>

namespace host {

/** Keeps freed memory in the process. Mesa's software renderer takes and returns megabytes in every
 *  frame; getting them back from the system each time costs several times the drawing itself. */
inline void keepFreedMemory() {
    constexpr int megabyte = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 256 * megabyte);
    mallopt(M_TOP_PAD, 16 * megabyte);
}

} // namespace host
