#pragma once

#include "engine/sprite.h"

namespace pane {

/** Backgrounds are as wide as the design. On a longer screen such a picture continues beyond both
 *  sides, mirrored. Does nothing for other pictures. */
void continueAside(Sprite& picture);
/** The area of the picture and its continuation, in its own space. */
Rect coveredBy(const Sprite& picture);

} // namespace pane
