#pragma once

#include "engine/sprite.h"

namespace pane {

/** Backgrounds are as wide as the design. On a longer screen such a picture continues beyond both
 *  sides, mirrored. Does nothing for other pictures. */
void continueAside(Sprite& picture);
/** The same for the background of a map's layer, whatever its width: far layers move slowly, and on
 *  a longer screen they end before the map does. */
void continueLayerAside(Sprite& background);
/** Darkens what continues beyond both sides of this area in the node's space, so that nobody
 * notices a second lantern there. */
void darkenAside(Node& node, Size area, int z = 0);
/** On a higher screen, trees and walls that the upper edge of the picture cuts go on a little and
 *  fade. */
void continueUp(Sprite& picture);
/** The area of the picture and its continuation, in its own space. */
Rect coveredBy(const Sprite& picture);

} // namespace pane
