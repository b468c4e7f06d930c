#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** The figure or picture of a hero, as it shows the player of that name. The client only knows the
 *  profession and sex of other players; the name decides which hair, face and clothes they have, so
 *  that each of them is the same person everywhere, and a crowd does not look like one family. The
 *  player's own hero, and whoever has no such variants, keeps the file. */
pyx_singlebyte::XString InGuise(const pyx_singlebyte::XString& file,
                                const pyx_singlebyte::XString& player);

} // namespace Hollowmere
