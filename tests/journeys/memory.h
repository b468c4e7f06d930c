#pragma once

#include <cstddef>

/** The memory in use that was allocated with `new`, in bytes. This excludes the graphics driver:
 *  one without a graphics card sometimes keeps a gigabyte. */
size_t heldMemory();
