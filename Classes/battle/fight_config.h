#pragma once

#include "engine/geometry.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** What the client's configuration says about fights. A key may have a place for one number:
 *  "Buffer/b%d". */
pyx_singlebyte::XString FightConfig(const char* key, int number = 0);
/** A colour, written as RRGGBB. */
pane::Rgb FightColor(const char* key, int number = 0);

} // namespace Hollowmere
