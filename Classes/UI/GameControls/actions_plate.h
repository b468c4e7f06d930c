#pragma once

#include "engine/node.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

/** Places buttons for a player beside his card, in two columns below his name, or in a line below
 *  his row. They get one plate, which points at the card. Entries may be null; the first one must
 *  be drawn before the others. Returns the area of the plate in the world. */
pane::Rect placeActions(const pane::Node& owner, const pyx_singlebyte::XString& name,
                        const std::vector<pane::Node*>& buttons);
/** Lets the buttons appear one after the other. */
void popIn(const std::vector<pane::Node*>& buttons);
/** A button whose appearance is interrupted is visible at once. */
void endPopIn(pane::Node& button);

} // namespace Hollowmere
