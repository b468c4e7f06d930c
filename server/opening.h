#pragma once

#include "Classes/rules/features.h"
#include "server/hero.h"

namespace peers {

/** The level at which a function of the main screen opens, from the table that the client uses,
 *  too. */
int32_t levelThatOpens(Hollowmere::Feature feature);
/** If the function is closed, tells the player. */
bool isOpenTo(const Hero& hero, Hollowmere::Feature feature);

} // namespace peers
