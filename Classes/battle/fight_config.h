#pragma once

#include "engine/geometry.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** A text about fights from the client's configuration. The key may contain a conversion for one
 *  number: "Buffer/b%d". */
pyx_singlebyte::XString FightConfig(const char* key, int number = 0);
/** A colour, written as RRGGBB. */
pane::Rgb FightColor(const char* key, int number = 0);

} // namespace Hollowmere
