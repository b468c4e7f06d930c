#pragma once

#include "tools/painting/canvas.h"

/** Places at the water, as one sees them at night from afar. They are painted before the water,
 *  which reflects them. */
namespace waterside {

/** A bridge with three arches and a tower on its top; `width` is that of the whole. */
void bridge(Canvas& canvas, double middle, double shore, double width);

/** Warehouses on a quay, 420 wide, with two ships before them. */
void harbour(Canvas& canvas, double middle, double shore);

} // namespace waterside
