#pragma once

#include "Classes/UI/Forward.h"

namespace Hollowmere {

/** Areas of the screen to which layouts refer by number: 0 is the visible area; 1 to 9 are parts of
 *  the largest 16:10 box in it, from the lower left corner over the middle (5) to the upper right
 *  one. Layouts write them as 0 to -9. They belong to no scene. */
inline constexpr int kAnchorFrames = 10;

/** Called at launch, when the size of the view is known. */
void buildAnchorFrames();
void releaseAnchorFrames();
/** Any other number returns the visible area. Null before the frames are built. */
CMenuFrame* anchorFrame(int index);

/** The scale of windows, which are larger on tablets: these show more than the design above and
 *  below it. At most `most`, because the width is the same. */
float growthOfWindows(float most);

/** The height that tablets show beyond the design, in the units of a node of this scale. */
float spareHeight(float scale);

} // namespace Hollowmere
