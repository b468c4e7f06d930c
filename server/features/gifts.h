#pragma once

#include "Classes/att/Forward.h"
#include "server/hero.h"

namespace peers {

/** Whether that companion came with a gift that the hero has taken. */
bool cameWithGift(const Hero& hero, const Hollowmere::BuddyAttribute& buddy);

} // namespace peers
