#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** The picture of the head of the hero with that name; empty unless he is the player's own hero, on
 *  the same map, a friend, a member of the same guild, or was shown in a dialog before. Others tell
 *  the client only their names. */
pyx_singlebyte::XString knownHead(const pyx_singlebyte::XString& name);

} // namespace Hollowmere
