#pragma once

#include "Classes/att/Forward.h"
#include "server/hero.h"

namespace peers {

/** The index of the long value that holds the taken login gifts, a bit for each. */
constexpr int kTotalLoginGifts = 1;

/** Whether the companion belongs to a gift that the hero has taken. */
bool cameWithGift(const Hero& hero, const Hollowmere::BuddyAttribute& buddy);

} // namespace peers
