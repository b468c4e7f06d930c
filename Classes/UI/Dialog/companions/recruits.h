#pragma once

namespace Hollowmere {

class DialogCatalogue;

/** Shows all whom the hero may hire now; without anybody, what would let him hire more. */
void OpenRecruits(DialogCatalogue& display);

} // namespace Hollowmere
