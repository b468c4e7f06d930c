#pragma once

#include "Classes/att/Forward.h"
#include "server/hero.h"

namespace peers {

/** Whether the companion belongs to a gift that the hero has taken. */
bool cameWithGift(const Hero& hero, const Hollowmere::BuddyAttribute& buddy);

} // namespace peers
