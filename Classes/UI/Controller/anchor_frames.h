#pragma once

#include "Classes/UI/Forward.h"

namespace Hollowmere {

/** The places on the screen that layouts refer to by number: 0 is the visible area; 1 to 9 are the
 *  largest 16:10 box in it, from the lower left corner over the middle (5) to the upper right one.
 *  Layouts write them as 0 to -9. They are in no scene. */
inline constexpr int kAnchorFrames = 10;

/** Called at launch, once the view is known. */
void buildAnchorFrames();
void releaseAnchorFrames();
/** The visible area for any other number; null before they are built. */
CMenuFrame* anchorFrame(int index);

} // namespace Hollowmere
