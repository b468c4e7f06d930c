#pragma once

#include <cstddef>

/** The bytes that the program has asked for and not given back. */
size_t heldMemory();
