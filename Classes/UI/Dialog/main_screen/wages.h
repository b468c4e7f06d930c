#pragma once

namespace Hollowmere {

class CMainGameLayer;

/** Coins fly from the sign of a finished quest into the hero's purse. */
void flyWages(CMainGameLayer& display);

} // namespace Hollowmere
