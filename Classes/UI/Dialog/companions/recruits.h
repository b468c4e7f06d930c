#pragma once

namespace Hollowmere {

class DialogCatalogue;

/** Shows all buddies that the hero can hire now; if there are none, tells what is missing. */
void OpenRecruits(DialogCatalogue& display);

} // namespace Hollowmere
