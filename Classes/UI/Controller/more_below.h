#pragma once

namespace pane {
class ScrollView;
}

namespace Hollowmere {

/** Puts an arrow on the lower edge of the view, which is shown while more follows below. */
void markMoreBelow(pane::ScrollView& view);

} // namespace Hollowmere
