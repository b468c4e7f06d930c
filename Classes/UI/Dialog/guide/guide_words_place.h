#pragma once

#include "engine/geometry.h"
#include "engine/node.h"

#include <vector>

namespace Hollowmere {

/** An area of the screen that the words of a guide should leave free. */
struct SparedArea {
    pane::Rect area;
    float weight; // what hiding a part of it costs, for its size
};

/** Adds the texts and small pictures that are visible in the dialog, in the space of the page. */
void SpareContents(const pane::Node& dialog, const pane::Node& page,
                   std::vector<SparedArea>& spared);

/** A place for the words that hides the least, not further than necessary from the middle of the
 *  lower edge. There a thumb doesn't cover them, and the button for the previous page doesn't
 *  appear where that for the next one has just been tapped. */
pane::Rect PlaceWords(pane::Size words, pane::Size screen, const std::vector<SparedArea>& spared);

} // namespace Hollowmere
