#pragma once

#include "Classes/rules/features.h"
#include "server/hero.h"

namespace peers {

// The functions of the main screen open at a level. They are the rows of the table that the client
// goes by, too.

int32_t levelThatOpens(Hollowmere::Feature feature);
/** Tells the player when it isn't. */
bool isOpenTo(const Hero& hero, Hollowmere::Feature feature);

} // namespace peers
