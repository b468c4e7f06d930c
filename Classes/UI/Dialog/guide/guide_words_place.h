#pragma once

#include "engine/geometry.h"
#include "engine/node.h"

#include <vector>

namespace Hollowmere {

/** An area of the screen that the words of a guide should leave free. */
struct SparedArea {
    pane::Rect area;
    float weight; // how much hiding it costs, compared with the explained control
};

/** Adds the texts and small pictures that are visible in the dialog, in the space of the page. */
void SpareContents(const pane::Node& dialog, const pane::Node& page,
                   std::vector<SparedArea>& spared);

/** A place for the words that hides the least. The words go no further from the middle of the lower
 *  edge than they must, where a thumb doesn't cover them: 上一页 would otherwise appear where
 * 下一页 has just been tapped. */
pane::Rect PlaceWords(pane::Size words, pane::Size screen, const std::vector<SparedArea>& spared);

} // namespace Hollowmere
