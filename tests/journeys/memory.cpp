#include "tests/journeys/memory.h"

#include <malloc.h>

// There in builds with the address checker, which has an allocator of its own.
extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

size_t heldMemory() {
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes()
                                                   : mallinfo2().uordblks;
}
