#pragma once

#include "server/hero.h"

#include <cstddef>

namespace peers {

// The functions of the main screen open at a level. They are the rows of the table that the client
// goes by, too.

int32_t levelThatOpens(size_t function);
/** Tells the player when it isn't. */
bool isOpenTo(const Hero& hero, size_t function);

} // namespace peers
