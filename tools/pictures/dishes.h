#pragma once

#include "tools/painting/inked_brush.h"

/** The dishes of the cookery book. They are about 100 units wide, around the brush's origin. */
namespace dishes {

void dumplings(InkedBrush& brush);
void lanternFishSoup(InkedBrush& brush);
void nightRice(InkedBrush& brush);
void weddingCakes(InkedBrush& brush);
void soupOfOblivion(InkedBrush& brush);
void ghostPot(InkedBrush& brush);

} // namespace dishes
