#pragma once

#include "engine/sprite.h"

namespace pane {

/** Backgrounds are as wide as the design. On a longer screen such a picture continues beyond both
 *  sides, mirrored and fading. Does nothing for other pictures. */
void continueAside(Sprite& picture);
/** On a higher screen, trees and walls that the upper edge of the picture cuts grow on into the
 * dark. */
void continueUp(Sprite& picture);
/** The area of the picture and its continuation, in its own space. */
Rect coveredBy(const Sprite& picture);

} // namespace pane
