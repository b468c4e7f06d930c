#pragma once

#include <cstddef>

/** The bytes that the program's own objects take. What the graphics driver keeps does not count: a
 *  driver that paints with the processor keeps a gigabyte at times. */
size_t heldMemory();
